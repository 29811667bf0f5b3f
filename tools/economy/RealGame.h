#pragma once

// Runs the real game as a child process, without a window and played by SensiblePlayer, for tools that
// compare the simulation with real fights.

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "SavedPlayer.h"
#include "SimulatedPlayer.h"
#include "actions/ProfileTransactions.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "support/Lessons.h"
#include "support/ReadyPlayer.h"

namespace velmora {

inline std::istream& operator>>(std::istream& columns, SensiblePlayer::Visit& visit) {
    return columns >> visit.dimension >> visit.sector >> visit.seconds >> visit.credits >> visit.deaths >>
           visit.lostBosses;
}
inline std::istream& operator>>(std::istream& columns, SensiblePlayer::BossFight& fight) {
    return columns >> fight.sector >> fight.strength >> fight.seconds >> fight.won >> fight.healthLeft >>
           fight.bossHealth;
}
inline std::istream& operator>>(std::istream& columns, SensiblePlayer::Stretch& stretch) {
    int minute;
    return columns >> minute >> stretch.sector >> stretch.leastHull >> stretch.deaths >> stretch.credits;
}

struct Diary {
    std::vector<SensiblePlayer::Visit> visits;
    std::vector<SensiblePlayer::BossFight> bossFights;
    std::vector<SensiblePlayer::Stretch> stretches;
};

class RealGame {
public:
    RealGame() { std::filesystem::create_directories(data); }
    RealGame(const RealGame&) = delete;
    ~RealGame() { std::filesystem::remove_all(folder); }

    /// The data folder; empty for a new player.
    const std::filesystem::path& Data() const { return data; }

    /// Runs this script in the game and returns SensiblePlayer's diary, which is empty when the game fails.
    Diary Play(const std::string& script, int seed = 1) const {
        const std::filesystem::path play = folder / "play", printed = folder / "diary";
        std::ofstream(play) << script << "\nprint diary\nquit\n";
        const std::filesystem::path program =
            std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "starward-drift";
        std::ostringstream command;  // operator<< puts paths in quotes
        command << program << " --headless --language en --backend off --seed " << seed << " --data " << data
                << " --run " << play << " >" << printed << " 2>/dev/null";
        if (std::system(command.str().c_str()) != 0) return {};
        std::ifstream diary(printed);
        return {ReadTable<SensiblePlayer::Visit>(diary), ReadTable<SensiblePlayer::BossFight>(diary),
                ReadTable<SensiblePlayer::Stretch>(diary)};
    }

private:
    /// Reads a table and the empty line behind it.
    template <class Record>
    static std::vector<Record> ReadTable(std::istream& diary) {
        std::string line;
        std::getline(diary, line);  // the headings
        std::vector<Record> records;
        while (std::getline(diary, line) && !line.empty())
            if (Record record; std::istringstream(line) >> record) records.push_back(record);
        return records;
    }

    static inline int count = 0;
    std::filesystem::path folder = std::filesystem::temp_directory_path() /
                                   ("play-fight-" + std::to_string(getpid()) + "-" + std::to_string(++count));
    std::filesystem::path data = folder / "data";
};

/// Saves the simulated player into a data folder, one enemy before the boss. The ship's upgrades are changed
/// until StrengthAgainstBoss reaches `strength`; boosts and parts stay as earned.
inline void SaveBeforeBoss(Installation& game, double strength, const std::filesystem::path& data) {
    auto& ship = const_cast<db::ShipData&>(game.database.ShipData());
    auto& progress = const_cast<db::Statistics&>(game.database.Statistics()).progress;
    auto& currencies = const_cast<db::Inventory&>(game.database.Inventory()).Currencies;
    const auto shipBefore = ship.upgrades;
    const auto progressBefore = progress;
    const auto currenciesBefore = currencies;

    const auto raise = [&](int levels) {
        for (const auto type : engine::EnumValues<ShipPropertyType>())
            ship.upgrades.SetLevel(type, std::max(1, ship.upgrades.GetLevel(type) + levels));
        ShipManager::Instance().ShipBoostChanged();
    };
    while (SensiblePlayer::StrengthAgainstBoss() > strength &&
           ship.upgrades.GetLevel(ShipPropertyType::MachineGun) > 1)
        raise(-1);
    while (SensiblePlayer::StrengthAgainstBoss() < strength) raise(1);
    --progress.KilledEnemiesInSector;
    progress.LastIdleReward = engine::SystemClock().UtcNow();
    currencies.Credits = 0;

    SettleIn(game.database);
    for (const std::string& key : AllLessons())
        game.database.ApplyTransaction(SetTutorialTransaction(key, true));
    game.database.ApplyTransaction(SetTutorialTransaction("JUMP_SUGGESTED", game.clock.UtcNow()));
    game.database.ApplyTransaction(AcceptDSGVOTransaction(true));
    if (game.database.SaveNow()) CopyFolder(game.folder, data);

    ship.upgrades = shipBefore;
    progress = progressBefore;
    currencies = currenciesBefore;
    ShipManager::Instance().ShipBoostChanged();
}

}  // namespace velmora
