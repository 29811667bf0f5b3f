#pragma once

// Leaves a simulated player's progress in a data folder, so that the real game can be opened as after so many
// days of play.

#include <filesystem>
#include <string>

#include "SimulatedPlayer.h"
#include "actions/FightItemTransactions.h"
#include "actions/ProfileTransactions.h"
#include "combat/abilities/AbilityManager.h"
#include "core/config/progress/AchievementConfig.h"
#include "gamedb/TransactionManager.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "support/Lessons.h"

namespace velmora {

/// He has had the lessons that belong to his way, carries his first abilities, and knows his awards.
inline bool SavePlayer(Installation& game, double playTime, const std::filesystem::path& data) {
    TransactionDBManager& database = game.database;
    const bool hasJumped = GameProgressManager::Instance().Dimension() >= 2;
    for (const char* key : kLessons)
        if (hasJumped ||
            (key != std::string("TAUGHT_DIMENSION") && key != std::string("TAUGHT_ELITE_BOSSES")))
            database.ApplyTransaction(SetTutorialTransaction(key, true));
    database.ApplyTransaction(SetTutorialTransaction("JUMP_SUGGESTED", game.clock.UtcNow()));
    database.ApplyTransaction(AcceptDSGVOTransaction(true));
    int slot = 0;
    for (const auto* ability : PlayerShipConfigManager::Instance().AllAbilities())
        if (slot < AbilityManager::kSlots && ability->IsUnlocked(database.Statistics(), database.ShipData()))
            database.ApplyTransaction(AssignTechTransaction(slot++, ability->Id, false));
    for (const auto& award : AchievementConfigManager::Instance().Achievements())
        database.ApplyTransaction(
            MarkAchievementTransaction(award->Id, AchievementManager::Instance().GetRank(award->Type)));
    database.ApplyTransaction(SuspendTransaction_v2(game.clock.UtcNow()));
    // What a simulation doesn't book: the time of sessions, and the end of rushes.
    const_cast<db::Statistics&>(database.Statistics()).progress.PlayTime = playTime;
    const_cast<db::ShipData&>(database.ShipData()).boosts.BountyRushCount = 0;
    // His backend, too, begins with the player as he is.
    if (!database.SaveNow() || !TransactionManager::Instance().DeleteTransactions()) return false;
    std::filesystem::create_directories(data);
    using enum std::filesystem::copy_options;
    std::filesystem::copy(game.folder, data, recursive | overwrite_existing);
    return true;
}

}  // namespace velmora
