#pragma once

// A player in a small universe: 10 enemies a sector with 100 health and 5 credits each, and a boss at every
// fifth sector. A test that needs other values authors them first.

#include <initializer_list>
#include <string>

#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "shiprules/ShipRules.h"
#include "support/BlankGame.h"

namespace velmora {

struct Economy : ShipRules {
    Economy() { ShipRules::Statistics().progress.SetSector(1); }

    void AddCurve(const std::string& type, double value, const std::string& more = {}) {
        Author("SectorBalancingConfig", "\"BalancingType\": \"" + type +
                                            R"(", "Balancing": { "FormulaType": "Linear", "A": )" +
                                            std::to_string(value) + " }" + more);
    }
    /// Adds blocks of `distance` sectors that repeat for ever, each with a boss in its last sector.
    void AddBosses(int distance) {
        const std::string length = std::to_string(distance);
        test.Author("templates/Boss.json", "{}");
        test.Author("Block.json", R"({ "type": "EnemyBlockConfig", "EnemyBlocks": { "Entries": [ { "Range": )"
                                  R"({ "From": 1, "To": )" +
                                      length + R"( }, "Groups": [ "Boss" ] } ] },
            "BossList": { "Entries": [ { "Sectors": [ )" +
                                      length + R"( ], "BossGroups": [ "Boss" ] } ] } })");
        Author("EnemyGroupsConfig", R"("EnemyBlocks": [ { "Repeatable": true, "EnemyBlock": "Block" } ])");
    }
    void AddSectors() {
        AddCurve("EnemyCount", 10);
        AddCurve("BossHealth", 1000);  // an enemy has a tenth of it
        AddCurve("BossDPS", 10);
        AddCurve("EnemyCredits", 50);
        AddCurve("DarkMatter", 2);
        AddBosses(5);
        test.Author("Config/Global.json", R"({ "type": "GlobalConfig", "Objectives": { "UnlockSector": 6 },
            "OfflineProgression": { "MaxSkipableBosses": 2 },
            "SectorConfig": { "BossRewardFactor": 20, "LevelHealthFactor": 0.1, "LevelDPSFactor": 0.5,
                              "LevelDamageFactor": 0.2 },
            "AdPackageConfig": { "CrystalViewCount": 3, "TimeoutHours": 24 } })");
        RunToEnd(sectors.InitCo());
    }
    /// A database that takes transactions, with a new player in it.
    void StartGame() {
        StartBlankGame(database);
        ShipRules::Statistics().progress.SetSector(1);
        ShipRules::Statistics().progress.Dimension = 1;
    }

    balancing::SectorBalancing sectors;
    GameProgressManager progress;
    WalletManager wallet;
    TutorialManager tutorial;
};

}  // namespace velmora
