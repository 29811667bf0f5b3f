/*
 * Checks the numbers that a sector gives the game, from its enemies and bosses to the progress
 * through it and the estimates behind objectives. The tests author curves and sectors, load them
 * and then ask the managers, and this order matters because authored data has no effect until it
 * is loaded. The player's state is written straight into Statistics() and Ship(), and the managers
 * read it when asked. One answer is different: whether the last boss was lost depends on the state
 * at the start of the game.
 */
#include "core/config/progress/ObjectiveConfig.h"
#include "economy/Economy.h"
#include "engine/Platform.h"
#include "rules/ProgressUtil.h"

namespace velmora {
namespace {

using balancing::SectorBalancingType;

TEST_F(Economy, SectorsGetTheirNumbersFromTheCurveThatFits) {
    EXPECT_EQ(sectors.GetEnemyCountForSector(1), 0) << "nothing is loaded yet";
    EXPECT_EQ(sectors.GetBossHealth(1), 0);
    EXPECT_EQ(sectors.GetEnemyCredits(1), 0);

    // Being the default doesn't help this curve: its condition fails, and a default is used only
    // when no other curve fits. The count of 10 comes from the curve without conditions that
    // AddSectors brings.
    AddCurve("EnemyCount", 7.9, R"(, "Default": true, "Conditions": "sector < 0")");
    AddCurve("EnemyCount", 3, R"(, "Conditions": "sector < 0")");
    // The boss has 100 health in sector 1 and 100 more in each further one, so sector s has 100 *
    // s.
    Author("SectorBalancingConfig",
           R"("BalancingType": "BossHealth", "Balancing": { "FormulaType": "Linear", "A": 100, "B": 100 })");
    AddSectors();
    EXPECT_EQ(sectors.GetEnemyCountForSector(1), 10) << "the first curve without conditions counts";
    // Sector 12 looks back to the boss of sector 7, whose 700 health gives 70. Sectors 1 to 6 all
    // end at sector 1, as there is nothing before it, and give 10.
    for (const auto& [sector, health] : {std::pair(1, 10), {6, 10}, {7, 20}, {12, 70}})
        EXPECT_DOUBLE_EQ(sectors.GetEnemyHealth(sector), health) << "a tenth of the boss five sectors before";
    EXPECT_DOUBLE_EQ(sectors.GetEnemyCredits(1), 5);
    EXPECT_DOUBLE_EQ(sectors.GetEnemyDPS(1), 5);
    EXPECT_DOUBLE_EQ(sectors.GetEnemyDamage(1), 2);
    EXPECT_EQ(sectors.GetGenericBalancing(SectorBalancingType::MissileStormCount), nullptr);

    // A reference to the live field, so each assignment below changes the group for the next
    // question.
    std::string& group = Statistics().meta.ABGroup;
    group = "gameplay_v11_test";
    // This group weakens the boss of sector 50 to 60 percent, 5000 to 3000, while sector 100 keeps
    // its full 10000.
    EXPECT_NEAR(sectors.GetBossHealth(50), 5000 * 0.6, 0.01);
    EXPECT_DOUBLE_EQ(sectors.GetBossHealth(100), 10000);
    group = "tutorial_v14_test_easy";
    EXPECT_DOUBLE_EQ(sectors.GetBossDPS(1), 2.5);
}

TEST_F(Economy, ADefaultCurveCountsWhenNoConditionHolds) {
    AddCurve("EnemyCount", 3, R"(, "Conditions": "sector < 0")");
    AddCurve("EnemyCount", 4, R"(, "Conditions": "sector < 0", "Default": true)");
    AddCurve("EnemyCount", 5.9, R"(, "Conditions": "sector < 0", "Default": true)");
    RunToEnd(sectors.InitCo());
    // Of the two defaults the later one wins, and 5.9 is cut to 5 because enemies are counted in
    // whole numbers.
    EXPECT_EQ(sectors.GetEnemyCountForSector(1), 5);
}

TEST_F(Economy, BossesHoldTheDarkMatterOfAllSectorsSinceTheLastBoss) {
    AddSectors();
    EXPECT_DOUBLE_EQ(sectors.GetBossDarkMatter(5), 10);
    // The sum starts again after each boss: sectors 1 to 5 give 10, and sectors 6 to 10 give
    // another 10 instead of 20 in total.
    EXPECT_DOUBLE_EQ(sectors.GetBossDarkMatter(10), 10);
    EXPECT_EQ(sectors.GetBossDarkMatter(7), 0);
    // The search begins after the given sector, so a boss sector names the following boss and not
    // itself.
    EXPECT_EQ(sectors.GetNextBossSector(5), 10);
    EXPECT_EQ(sectors.GetNextBossSector(1), 5);
}

TEST_F(Economy, ABossTooFarAwayIsNotAnnounced) {
    AddBosses(10);
    RunToEnd(sectors.InitCo());
    // From sector 10 the next boss is ten sectors away and 0 stands for none. From sector 11 it is
    // nine away and is found.
    EXPECT_EQ(sectors.GetNextBossSector(10), 0);
    EXPECT_EQ(sectors.GetNextBossSector(11), 20);
}

TEST_F(Economy, ProgressCountsTheEnemiesOfTheSector) {
    EXPECT_FALSE(progress.LastBossFailed()) << "the sectors aren't loaded yet";
    AddSectors();
    Statistics().progress.KilledEnemiesInSector = 4;
    EXPECT_EQ(progress.LeftEnemiesInSector(), 6);
    EXPECT_FLOAT_EQ(progress.KilledEnemiesInSectorPerCent(), 0.4f);
    EXPECT_FALSE(progress.SectorCompleted());
    // 12 kills exceed the 10 enemies of the sector. The number left must stop at 0 and the share
    // at 1.
    Statistics().progress.KilledEnemiesInSector = 12;
    EXPECT_EQ(progress.LeftEnemiesInSector(), 0);
    EXPECT_EQ(progress.KilledEnemiesInSectorPerCent(), 1);
    EXPECT_TRUE(progress.SectorCompleted());
    // The false answer from before the loading wasn't kept. This one is, and it survives the reset
    // of the kills below.
    EXPECT_TRUE(progress.LastBossFailed());
    Statistics().progress.KilledEnemiesInSector = 0;
    EXPECT_TRUE(progress.LastBossFailed()) << "only the state at the start of the game counts";
}

TEST_F(Economy, ABossThatWaitsWhenTheGameStartsHadWon) {
    AddSectors();
    StartGame();
    GameProgressManager fresh;
    Statistics().progress.KilledEnemiesInSector = 10;
    EXPECT_FALSE(fresh.LastBossFailed()) << "the sector was completed only after the game had started";
    // A manager created now finds the sector already completed, so for it this is the state at the
    // start.
    EXPECT_TRUE(GameProgressManager().LastBossFailed());
}

TEST_F(Economy, EstimatesAreBoundedWhateverTheShipIs) {
    const double year = 365 * 86400.0;
    AddSectors();
    Statistics().progress.SetSector(12);
    Author("PlayerShipPropertyConfig",
           R"("Type": "MachineGun", "Value": { "A": 10, "B": 1 }, "Cost": { "A": 100, "B": 1 })");
    Load();
    Ship().upgrades.SetLevel(ShipPropertyType::MachineGun, 1);  // 10 DPS: a sector takes 100 seconds
    EXPECT_EQ(ProgressUtil::GetSectorProgression(0), 12);
    // 250 seconds are two and a half sectors, rounded up to three: 12 + 3 = 15. A whole year is
    // held at ten sectors ahead, 22.
    EXPECT_EQ(ProgressUtil::GetSectorProgression(250), 15);
    EXPECT_EQ(ProgressUtil::GetSectorProgression(year), 22);
    // The nine sectors after 12 are 13 to 21, with bosses in 15 and 20.
    EXPECT_EQ(ProgressUtil::GetBossesInNextSectors(9), 2);
    EXPECT_EQ(ProgressUtil::GetBossesInNextSectors(1), 1) << "at least one";
    EXPECT_DOUBLE_EQ(ProgressUtil::GetEnemyProgression(100), 10);
    // At one enemy in ten seconds a year would give over three million, so the estimate must have
    // a ceiling.
    EXPECT_LT(ProgressUtil::GetEnemyProgression(year), 10000);
    EXPECT_EQ(ProgressUtil::GetUpgradeProgression(10000, ShipPropertyType::MachineGun), 51);
    EXPECT_EQ(ProgressUtil::GetUpgradeProgression(10000, ShipPropertyType::Missile), 5)
        << "without a price no level can be bought, so the goal is the least one";

    ObjectiveConfig objective;
    // Ten minutes are 600 seconds: six sectors on from 12 make 18, and one enemy per ten seconds
    // makes 60. The machine gun's goal of 6 is its level 1 plus the least step of 5.
    objective.Values = 10;  // minutes
    for (const auto& [type, current, needed] : {std::tuple(ObjectiveType::CompleteSectors, 12, 18),
                                                {ObjectiveType::DefeatBosses, 0, 3},
                                                {ObjectiveType::DefeatEnemies, 0, 60},
                                                {ObjectiveType::UpgradeMachinegun, 1, 6},
                                                {ObjectiveType::UseBurst, 0, 0}}) {
        objective.Type = type;
        EXPECT_EQ(objective.GetCurrentValue(), current);
        EXPECT_EQ(objective.GetNeededValue(), needed);
    }
}

}  // namespace
}  // namespace velmora
