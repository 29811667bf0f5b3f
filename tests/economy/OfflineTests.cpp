/*
 * Checks what a player earns while away, both by the step-by-step OfflineSimulator and by the
 * estimates of OfflineProgressionHelper. The fixture authors a universe with round numbers, so
 * results can be worked out by hand from 10 seconds an enemy and 100 a sector. A simulator is
 * given its sector and ship data first, then told to run, and then asked for credits, kills,
 * bosses and the sector reached. One test without the fixture feeds both with broken values and
 * asks only that they end with finite results.
 */
#include <cmath>
#include <limits>

#include "economy/Economy.h"
#include "rules/OfflineProgressionHelper.h"
#include "rules/OfflineSimulator.h"

namespace velmora {
namespace {

using enum TemporaryBoostType;

// The ship does 10 DPS: an enemy with 100 health takes 10 seconds, and a sector takes 100 and pays 50. Bosses
// have 1000 health and do 10 DPS. Against them the ship's damage and health count 1.5 times: a boss takes
// 1000 / 15 seconds, and a ship of health 1000 survives 150.
struct OfflineTest : Economy {
    OfflineTest() { AddSectors(); }

    // Starts with all ten enemies of the sector left. Health alone decides here whether a boss is
    // beaten, as the damage is always 10.
    OfflineSimulator At(int sector, int highest, double health = 1000) {
        OfflineSimulator away;
        away.SetSectorData(sector, highest, 10);
        away.SetShipData(10, health);
        return away;
    }
};

TEST_F(OfflineTest, TheShipFliesOnUntilItsTimeIsUp) {
    OfflineSimulator away = At(1, 1);
    away.Simulate(0);
    away.Simulate(-500);  // the clock was set back
    EXPECT_EQ(away.CurrentSector(), 1);
    EXPECT_EQ(away.EnemiesLeft(), 10);
    EXPECT_EQ(away.CollectedCredits(), 0);

    // 23 enemies take 230 seconds: two full sectors and three enemies of the third. The last 7
    // seconds are an open fight that pays nothing.
    away.Simulate(237);
    EXPECT_EQ(away.CurrentSector(), 3);
    EXPECT_EQ(away.EnemiesKilled(), 23);
    EXPECT_EQ(away.EnemiesLeft(), 7) << "an enemy whose fight isn't over still counts as left";
    EXPECT_DOUBLE_EQ(away.CollectedCredits(), 23 * 5);
}

TEST_F(OfflineTest, KnownBossesAreBeatenAndNewOnesWait) {
    OfflineSimulator away = At(5, 10);
    away.Simulate(2000);
    EXPECT_EQ(away.BossFights(), std::vector{5});
    EXPECT_EQ(away.CurrentSector(), 10) << "the boss there was never beaten";
    EXPECT_FALSE(away.LastBossFailed());
    EXPECT_DOUBLE_EQ(away.CollectedDarkMatter(), 10);
    // Six sectors and a boss worth 20 enemies, then as many enemies as the rest of the time allows.
    const double farmed = 2000 - 600 - 1000 / 15.0;
    // The rest of 1333.3 seconds is enough for 133 whole enemies, while the credits below are paid
    // for the fraction too. The ship farms on in front of the boss, so no enemies are left in the
    // sector.
    EXPECT_EQ(away.EnemiesKilled(), 60 + 133);
    EXPECT_NEAR(away.CollectedCredits(), 6 * 50 + 20 * 5 + farmed / 10 * 5, 1e-6);
    EXPECT_EQ(away.EnemiesLeft(), 0);

    OfflineSimulator warp = At(5, 5);
    warp.FightNewBosses = true;
    warp.Simulate(2000);
    EXPECT_EQ(warp.BossesKilled(), 4);
    // Sectors 5 to 21 take 1700 seconds and the bosses of 5, 10, 15 and 20 another 267. That
    // leaves 33 seconds in sector 22.
    EXPECT_EQ(warp.CurrentSector(), 22);
}

TEST_F(OfflineTest, ALostFightEndsTheHyperDrive) {
    OfflineSimulator away = At(5, 10, 100);  // survives 15 seconds
    away.SetTemporaryBoostData(HyperDrive, 5000);
    away.SetTemporaryBoostData(MGDamage_x2, 5000);
    away.Simulate(1000);
    EXPECT_TRUE(away.LastBossFailed());
    EXPECT_EQ(away.CurrentSector(), 5);
    // The lost fight takes away all that was left of this boost, while the other one just runs on:
    // 5000 - 1000.
    EXPECT_EQ(away.GetTempBoostTime(HyperDrive), 0);
    EXPECT_DOUBLE_EQ(away.GetTempBoostTime(MGDamage_x2), 4000);
    // Four times the damage until the boss, then twice.
    EXPECT_NEAR(away.CollectedCredits(), 50 + (1000 - 25 - 15) / 5.0 * 5, 1e-6);

    // With this health the ship lasts 1.5 * 444.4 / 10 = 66.7 seconds, just as long as the boss.
    // The extra second below lets the fight end before the time does.
    OfflineSimulator tie = At(5, 10, 1000 * 10 / 22.5);
    tie.Simulate(101 + 1000 / 15.0);
    EXPECT_EQ(tie.BossesKilled(), 1) << "a ship that is destroyed together with the boss has won";
}

TEST_F(OfflineTest, DoubledCreditsPayForTheTimeTheyLast) {
    OfflineSimulator away = At(1, 1);
    away.SetTemporaryBoostData(Credits_x2, 50);
    away.Simulate(100);
    // Five enemies at 10 credits while the boost lasts, then five at the usual 5.
    EXPECT_DOUBLE_EQ(away.CollectedCredits(), 75);
    EXPECT_EQ(away.GetTempBoostTime(Credits_x2), 0);
}

TEST_F(OfflineTest, MaxProgressIsTheTimeUntilABossStopsTheShip) {
    OfflineSimulator away = At(1, 10);
    away.CalculateMaxProgress();
    // TimeLeft() holds the result. Ten sectors and the known boss of sector 5 are passed, and the
    // new one in sector 10 ends the count without a fight, so nothing has failed.
    EXPECT_NEAR(away.TimeLeft(), 1000 + 1000 / 15.0, 1e-6);
    EXPECT_FALSE(away.LastBossFailed());
    away = At(1, 10, 100);
    away.CalculateMaxProgress();
    // Five sectors, and the 15 seconds the weak ship survives against the first boss.
    EXPECT_NEAR(away.TimeLeft(), 500 + 15, 1e-6);
    EXPECT_TRUE(away.LastBossFailed());
}

TEST_F(OfflineTest, BossFightsAreEstimatedFromDamageAndHealth) {
    using OfflineProgressionHelper::BossFightResult;
    Statistics().progress.SetSector(10);
    double time = 0;
    const auto fight = [&](int sector, double health) {
        return OfflineProgressionHelper::getBossFightResult(sector, 10, health, time);
    };
    EXPECT_EQ(fight(10, 1000), BossFightResult::New);
    // A new boss isn't fought, so no time is spent on it.
    EXPECT_EQ(time, 0);
    EXPECT_EQ(fight(5, 1000), BossFightResult::Won);
    EXPECT_NEAR(time, 1000 / 15.0, 1e-9);
    EXPECT_EQ(fight(5, 100), BossFightResult::Failed);
    EXPECT_DOUBLE_EQ(time, 15);
}

TEST_F(OfflineTest, EstimatesSkipBeatenBossesOnly) {
    using namespace OfflineProgressionHelper;
    Author("PlayerShipPropertyConfig", R"("Type": "MachineGun", "Value": { "A": 10, "B": 1 })");
    Author("PlayerShipPropertyConfig", R"("Type": "Hull", "Value": { "A": 1000, "B": 1 })");
    Load();
    Statistics().progress.SetHighestSector(20);

    const NextBoss next = GetNextBoss();
    // The bosses of 5, 10 and 15 are passed, and the one in 20 is new. This estimate isn't held
    // back by the limit of two skipped bosses, which stops the longest case below in sector 15.
    EXPECT_NEAR(next.seconds, 20 * 100 + 3 * 1000 / 15.0, 1e-6);
    EXPECT_EQ(next.skippedBossCount, 3);
    EXPECT_EQ(next.lastBossResult, BossFightResult::New);

    const struct {
        double seconds, credits;
        int sector, enemiesLeft, bosses;
    } cases[] = {{-500, 0, 1, 10, 0},
                 {237, 23 * 5, 3, 7, 0},
                 {501, 5 * 50, 5, 0, 0},  // too short for the boss
                 {1e9, 15 * 50 + 2 * 100, 15, 0, 2}};
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.seconds);
        const Progression way = CalculateProgression(expected.seconds);
        EXPECT_EQ(way.credits, expected.credits);
        EXPECT_EQ(way.sector, expected.sector);
        EXPECT_EQ(way.enemiesLeft, expected.enemiesLeft);
        EXPECT_EQ(way.bosses, expected.bosses);
    }
}

TEST(OfflineTestWithoutEnd, EverySimulationEnds) {
    const double hours = 8 * 3600, infinite = std::numeric_limits<double>::infinity();
    struct Case {
        const char* name;
        double enemies, health, dps;
    };
    // Each universe leaves the ship with kills that take no time, never come, or take NaN seconds.
    // NaN compares false with everything, so a loop that waits for its time to run out might not
    // end.
    for (const Case& universe : {Case{"no enemies", 0, 1000, 10},
                                 {"no health", 10, 0, 10},
                                 {"no weapon", 10, 1000, 0},
                                 {"a broken weapon", 10, 1000, std::nan("")}}) {
        SCOPED_TRACE(universe.name);
        struct Universe : Economy {
            void TestBody() override {}
        } economy;
        economy.AddCurve("EnemyCount", universe.enemies);  // and no boss anywhere
        economy.AddCurve("BossHealth", universe.health);
        economy.AddCurve("EnemyCredits", 50);
        RunToEnd(economy.sectors.InitCo());
        for (const double seconds : {hours, infinite, std::nan("")}) {
            OfflineSimulator away;
            away.SetSectorData(1, 1, 10);
            away.SetShipData(universe.dps, 100);
            away.Simulate(seconds);
            EXPECT_TRUE(std::isfinite(away.CollectedCredits()));
            EXPECT_EQ(away.TimeLeft(), 0);
            away.CalculateMaxProgress();
            EXPECT_TRUE(std::isfinite(OfflineProgressionHelper::CalculateProgression(seconds).credits));
        }
        // Only has to return: there is no boss to be found in any sector.
        OfflineProgressionHelper::GetNextBoss();
    }
}

TEST_F(OfflineTest, ThePlayersShipIsTakenWithItsLastingBoostsOnly) {
    Author("PlayerShipPropertyConfig", R"("Type": "MachineGun", "Value": { "A": 10, "B": 1 })");
    Author("PermanentBoostConfig", R"("Type": "MachineGunDamageInc", "Value": { "A": 1, "B": 1 })");
    Load();
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 1);
    Ship().boosts.AddPermanentBoost(BoostType::MachineGunDamageInc, 1);
    Ship().boosts.AddTemporaryBoost(MGDamage_x2, 50);
    Statistics().progress.KilledEnemiesInSector = 4;
    OfflineSimulator away = OfflineSimulator::OfPlayer(false);
    // 10 DPS, doubled for good, and again for 50 seconds. But an enemy takes 4 seconds at least.
    away.Simulate(30);
    // Six enemies were left in the first sector, so the seventh kill falls into the second. At 40
    // DPS an enemy would take 2.5 seconds, but the minimum of 4 holds: 30 / 4 gives 7.
    EXPECT_EQ(away.EnemiesKilled(), 7);
    EXPECT_EQ(away.CurrentSector(), 2);
    EXPECT_EQ(away.GetTempBoostTime(MGDamage_x2), 20);

    using namespace util::GameUtil;
    // A minute at four seconds an enemy.
    EXPECT_DOUBLE_EQ(CalculateIdleCredits(60), 15 * 5);
}

}  // namespace
}  // namespace velmora
