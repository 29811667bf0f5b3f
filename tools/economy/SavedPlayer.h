#pragma once

// Leaves a simulated player's progress in a data folder, so that the real game can be opened as after so many
// days of play.

#include <filesystem>
#include <string>

#include "SimulatedPlayer.h"
#include "actions/ProfileTransactions.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "support/Lessons.h"
#include "support/ReadyPlayer.h"

namespace velmora {

inline void CopyFolder(const std::filesystem::path& from, const std::filesystem::path& to) {
    using enum std::filesystem::copy_options;
    std::filesystem::copy(from, to, recursive | overwrite_existing);
}

/// Also marks the tutorial lessons up to this point as done, assigns the first abilities to the slots, and
/// marks the achievements as announced.
inline bool SavePlayer(Installation& game, double playTime, const std::filesystem::path& data) {
    TransactionDBManager& database = game.database;
    const bool hasJumped = GameProgressManager::Instance().Dimension() >= 2;
    for (const std::string& key : AllLessons())
        if (hasJumped || (key != "TAUGHT_DIMENSION" && key != "TAUGHT_ELITE_BOSSES"))
            database.ApplyTransaction(SetTutorialTransaction(key, true));
    database.ApplyTransaction(SetTutorialTransaction("JUMP_SUGGESTED", game.clock.UtcNow()));
    database.ApplyTransaction(AcceptDSGVOTransaction(true));
    SettleIn(database);
    database.ApplyTransaction(SuspendTransaction_v2(game.clock.UtcNow()));
    // The simulation doesn't book the play time and the end of bounty rushes.
    const_cast<db::Statistics&>(database.Statistics()).progress.PlayTime = playTime;
    const_cast<db::ShipData&>(database.ShipData()).boosts.BountyRushCount = 0;
    if (!SaveWithoutLog(database)) return false;
    std::filesystem::create_directories(data);
    CopyFolder(game.folder, data);
    return true;
}

}  // namespace velmora
