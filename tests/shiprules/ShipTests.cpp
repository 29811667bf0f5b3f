/*
 * Authored curves and research with round numbers check levels, prices, damage, abilities and
 * research of a ship by hand-made sums. Records and their research are authored before Load, since
 * the managers read them there, while levels, sectors and items are written straight into the
 * player's data and may change at any time. Such a write raises no notification, which matters
 * where a result is cached. Levels of the player can also be covered by overrides, which stand for
 * a friend's ship until they are cleared.
 */
#include <array>
#include <cmath>

#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "rules/ShipUpgradeSimulator.h"
#include "shiprules/ShipRules.h"

namespace velmora {
namespace {

struct ShipTest : ShipRules {
    using enum ShipPropertyType;

    // The linear formula gives A + B * (level - 1), so each property is worth ten times its level:
    // level 5 gives 10 + 10 * 4 = 50.
    void AddProperty(const std::string& type, const std::string& cost, int unlockSector = 0) {
        Author("PlayerShipPropertyConfig",
               "\"Type\": \"" + type +
                   R"(", "Value": { "FormulaType": "Linear", "A": 10, "B": 10 }, "Cost": { )" + cost +
                   " }, \"UnlockSector\": " + std::to_string(unlockSector));
    }
    // The amount is added to a price factor of 1 and so has to be negative for a discount: -0.5
    // halves the price. The level is granted at once, and the record still has to be loaded.
    void AddCostReduction(double amount) {
        Author("TechtreeEntryConfig",
               R"("Id": "cheap", "Type": "Upgrade_Cost_Reduction", "Levels": [ { "Value": )" +
                   std::to_string(amount) + " } ]");
        Ship().techtree.AddLevel("cheap", 1);
    }
    // This only stores the levels. CurrentDPS keeps its old result until something notifies the
    // ship.
    void SetLevels(int machineGun, int abilities, int missile, int hull) {
        Ship().upgrades.SetLevel(MachineGun, machineGun);
        Ship().upgrades.SetLevel(Abilities, abilities);
        Ship().upgrades.SetLevel(Missile, missile);
        Ship().upgrades.SetLevel(Hull, hull);
    }
    static constexpr const char* kRising = R"("FormulaType": "Linear", "A": 100, "B": 10)";  // 100 at level 1
};

TEST_F(ShipTest, OnlyPlayersOfTheFirstVersionsUpgradeTheHull) {
    SetLevels(10, 4, 5, 3);
    // The stored hull level 3 counts up to version 1.5.0. Later versions, and test groups whose
    // names begin with "gameplay_v10_test", get 7 from the other levels instead.
    const struct {
        const char *version, *group;
        int hull;
    } cases[] = {{"1.5.0", "", 3},
                 {"1.4", "", 3},
                 {"1.5.1", "", 7},
                 {"1.6.0", "", 7},
                 {"", "", 7},
                 {"1.5.0", "gameplay_v10_test", 7},
                 {"1.5.0", "gameplay_v10_test_zoom", 7},
                 {"1.5.0", "other", 3}};
    for (const auto& player : cases) {
        SCOPED_TRACE(std::string(player.version) + " " + player.group);
        Statistics().meta.InstallVersion = player.version;
        Statistics().meta.ABGroup = player.group;
        EXPECT_EQ(ship.GetLevel(Hull), player.hull);
        // Exactly one of the two toggles must be on for each player.
        EXPECT_NE(FeatureToggles::HasHull(), FeatureToggles::DontPauseInUpgradeMenu());
    }
    // A friend's ship without a hull level of its own gets the average, too.
    Statistics().meta = {};
    Statistics().meta.InstallVersion = "1.0";
    ship.OverrideShipPropertyValue(MachineGun, 20);
    // An overridden hull of 1 is taken as not set, so the level is worked out; from 2 on the
    // override itself counts.
    ship.OverrideShipPropertyValue(Hull, 1);
    EXPECT_EQ(ship.GetLevel(Hull), 10);
    ship.OverrideShipPropertyValue(Hull, 2);
    EXPECT_EQ(ship.GetLevel(Hull), 2);
    // Tracking sees the same mixture as GetLevel: overridden 20 and 2, and the player's own 5 and
    // 4 where nothing is overridden. The hull is reported as shield.
    const ShipLevelData tracked = ship.GetLevelTrackingData();
    EXPECT_EQ((std::array{tracked.mg, tracked.missile, tracked.shield, tracked.ability}),
              (std::array{20, 5, 2, 4}));
    ship.ClearOverriddenShipProperties();
    EXPECT_EQ(ship.GetLevel(Hull), 3);
}

TEST_F(ShipTest, UpgradesCostTheCurveFromTheCurrentLevelOn) {
    AddProperty("Missile", kRising, 10);
    AddCostReduction(-0.5);
    Load();
    EXPECT_FALSE(ship.IsShipPropertyUnlocked(Missile));
    // Owning levels doesn't unlock a property; only the highest sector does, and reaching sector
    // 10 itself is enough.
    SetLevels(0, 0, 5, 0);
    EXPECT_FALSE(ship.IsShipPropertyUnlocked(Missile));
    Statistics().progress.SetHighestSector(10);
    EXPECT_TRUE(ship.IsShipPropertyUnlocked(Missile));

    EXPECT_EQ(ship.GetShipPropertyValue(Missile), 50);
    EXPECT_EQ(ship.GetShipPropertyUpgradeIncrease(Missile, 3), 30);
    EXPECT_EQ(ship.GetShipPropertyUpgradeCost(Missile, 0), 0);
    // The first of the three levels costs what the curve gives for the current level 5, 100 + 10 *
    // 4 = 140. The research then halves the sum of 450 to 225.
    EXPECT_EQ(ship.GetShipPropertyUpgradeCost(Missile, 3), (140 + 150 + 160) * 0.5);
    EXPECT_EQ(ship.GetAffordableLevels(Missile, 225), 3);
    // A tenth too little for the third level leaves the two that cost (140 + 150) * 0.5 = 145.
    EXPECT_EQ(ship.GetAffordableLevels(Missile, 224.9), 2);
    EXPECT_EQ(ship.GetAffordableLevels(Missile, 0), 0);
    // Without configuration nothing can be bought.
    EXPECT_EQ(ship.GetAffordableLevels(Hull, 1e300), 0);
}

TEST_F(ShipTest, AffordableLevelsAreExactlyThoseThatTheirPriceAllows) {
    AddProperty("Missile", R"("A": 3.7, "B": 1.07)");
    AddProperty("Hull", R"("FormulaType": "Linear")");  // for nothing
    AddCostReduction(-0.13);
    Load();
    SetLevels(0, 0, 50, 0);
    // The exact price must buy the levels, and the next smaller double one level less. A result
    // computed backwards from the formula with a rounding error would fail at one of these steps
    // from 1 to 295.
    for (int levels = 1; levels < 300; levels += 7) {
        const double price = ship.GetShipPropertyUpgradeCost(Missile, levels);
        EXPECT_EQ(ship.GetAffordableLevels(Missile, price), levels);
        EXPECT_EQ(ship.GetAffordableLevels(Missile, std::nextafter(price, 0)), levels - 1);
    }
    // Levels that cost nothing would be affordable without end, so the count stops at a limit.
    EXPECT_EQ(ship.GetAffordableLevels(Hull, 1), 10'000);
}

TEST_F(ShipTest, DamagePerSecondIsCachedUntilANotification) {
    AddProperty("MachineGun", kRising);
    AddProperty("Missile", kRising);
    Load();
    SetLevels(1, 1, 2, 1);
    EXPECT_EQ(ship.CurrentDPS(), 10 + 8 * 20);
    // The machine gun is now worth 20 instead of 10, but without a notification the cached 170 is
    // still returned.
    SetLevels(2, 1, 2, 1);
    EXPECT_EQ(ship.CurrentDPS(), 10 + 8 * 20);
    // A boost of 1 adds the whole amount once more. Setting it also drops the cached value, so the
    // machine gun's new level shows up as well: 2 * (20 + 160) = 360.
    boosts.SetTemporaryMultiplicatorBoost(BoostType::BountyRushBoost, 1);
    EXPECT_EQ(ship.CurrentDPS(), 2 * (20 + 8 * 20));

    // The counters are attached after the boost was set, so that they see the fragment
    // notification alone.
    Counter boostChanged(ship.ShipBoostChanged), fragmentsChanged(ship.ShipFragmentsChanged);
    SetLevels(3, 1, 2, 1);
    ship.NotifyShipFragmentsChanged();
    EXPECT_EQ(ship.CurrentDPS(), 2 * (30 + 8 * 20));
    EXPECT_EQ(boostChanged.Take() + fragmentsChanged.Take(), 2);
}

TEST_F(ShipTest, EstimatesBuyTheCheapestUpgrade) {
    AddProperty("MachineGun", kRising);
    AddProperty("Missile", kRising);
    AddProperty("Abilities", R"("FormulaType": "Linear", "A": 105, "B": 1000)");
    AddProperty("Hull", kRising);
    Load();
    // The next prices are 110 110 120, and 105 for the abilities, then 1105.
    const auto start = [] {
        ShipUpgradeSimulator simulator;
        // The third number is the level of the abilities. The simulator takes the curve at the
        // level to be reached: 0 to 1 costs 105, 1 to 2 costs 110 and 2 to 3 costs 120.
        simulator.SetLevel(1, 1, 0, 2);
        return simulator;
    };
    auto simulator = start();
    EXPECT_EQ(simulator.GetCreditsForNextUpgrades(4), 105 + 110 + 110 + 120);
    simulator = start();
    // Credits are spent at once, always on the cheapest level. 215 pay for 105 and 110, and a
    // remaining curve still asks 110.
    simulator.SetCredits(105 + 110);  // exactly enough for two
    EXPECT_EQ(simulator.GetCreditsForNextUpgrades(1), 110);
    simulator = start();
    simulator.upgrade(Abilities, 1);
    EXPECT_EQ(simulator.GetCreditsForNextUpgrades(1), 110);
    simulator = start();
    // A limit on levels must end the spending here. The three equal curves share 100 levels and go
    // from 1, 1 and 2 to 35, 35 and 34, so the next one costs 100 + 10 * 34 = 440. Abilities would
    // cost 1105.
    simulator.SetCredits(1e300);  // 101 levels: one for abilities, 100 on the three equal curves
    EXPECT_LT(simulator.GetCreditsForNextUpgrades(1), 1000);
}

TEST_F(ShipTest, AbilitiesUnlockBySectorOrResearch) {
    Author("PlayerShipAbilityConfig",
           R"("Id": "beam", "Type": "Laser_Beam", "UnlockSector": 10, "Cooldown": 20)");
    // TechtreeEntryConfig0 is the first research record that Author writes, the "cool" entry
    // below. A further entry authored before it would take that name.
    Author("PlayerShipAbilityConfig", R"("Id": "bomb", "Type": "Bomb_Bomb", "Cooldown": 20,
        "UnlockType": "Techtree", "TechtreeEntry": "TechtreeEntryConfig0")");
    Author("TechtreeEntryConfig",
           R"("Id": "cool", "Type": "Laserbeam_Cooldown", "Levels": [ { "Value": -5 } ])");
    Load();
    const PlayerShipAbilityConfig& beam = *properties.GetAbilityConfigById("beam");
    const PlayerShipAbilityConfig& bomb = *properties.GetAbilityConfigByType(ShipAbilityType::Bomb_Bomb);
    const auto unlocked = [&](const auto& ability) { return ability.IsUnlocked(Statistics(), Ship()); };
    EXPECT_EQ(properties.GetAbilityUnlock(10), &beam);
    EXPECT_EQ(properties.GetAbilityUnlock(0), nullptr);

    Statistics().progress.SetHighestSector(10);
    // Unlike a property, an ability asks for a highest sector beyond its UnlockSector: 10 isn't
    // enough, 11 is.
    EXPECT_FALSE(unlocked(beam) || unlocked(bomb));
    Statistics().progress.SetHighestSector(11);
    // One research level does two things: it opens the bomb, which names the entry, and shortens
    // the beam's cooldown from 20 to 15. The bomb keeps its 20, as the research type is the laser
    // beam's.
    Ship().techtree.AddLevel("cool", 1);
    EXPECT_TRUE(unlocked(beam) && unlocked(bomb));
    EXPECT_EQ(beam.GetCooldown(), 15);
    EXPECT_EQ(bomb.GetCooldown(), 20);
}

TEST_F(ShipTest, ResearchNeedsItemsAndOtherResearch) {
    Author("TechtreeEntryConfig", R"("Id": "base", "Levels": [ {}, {} ])");
    Author("TechtreeEntryConfig", R"("Id": "next", "Levels": [
        { "Parents": [ { "Parent": "TechtreeEntryConfig0", "Level": 1 } ] },
        { "Parents": [ { "Parent": "TechtreeEntryConfig0", "Level": 2 } ],
          "Costs": [ { "ItemType": "Berium_Core", "Amount": 3 } ] } ])");
    Load();
    const TechtreeEntryConfig& entry = *techtree.GetById("next");
    const auto canUpgrade = [&] { return entry.CanUpgrade(Ship(), Inventory()); };
    EXPECT_FALSE(entry.IsUnlocked(Ship()) || canUpgrade());
    // The first level of "next" asks only for level 1 of "base", so no items are needed yet.
    Ship().techtree.AddLevel("base", 1);
    EXPECT_TRUE(entry.IsUnlocked(Ship()) && canUpgrade());

    Ship().techtree.AddLevel("next", 1);
    // The second level wants both conditions together. The three cores are there, but "base" is
    // still at level 1 and level 2 is required.
    Inventory().Consumables.SetItemCount(ConsumableItemType::Berium_Core, 3);
    EXPECT_FALSE(canUpgrade());
    Ship().techtree.AddLevel("base", 1);
    EXPECT_TRUE(canUpgrade());
    Inventory().Consumables.SetItemCount(ConsumableItemType::Berium_Core, 2);
    EXPECT_FALSE(canUpgrade());
    // At the last level CanUpgrade still says yes, so its answer doesn't tell that a level is
    // left.
    Ship().techtree.AddLevel("next", 1);
    EXPECT_TRUE(canUpgrade());  // nothing is left to ask for
}

TEST_F(ShipTest, KnowsWhenTheNextResearchIsDone) {
    using engine::TimeSpan;
    const engine::DateTime start = test.platform.clock.UtcNow();
    const auto after = [&](double hours) { return start + TimeSpan::FromHours(hours); };
    const auto left = [&] { return techtree.TimeToNextResearch(Statistics(), start); };
    EXPECT_EQ(left(), TimeSpan::Max());
    // Twenty days of leadership research are running, but they don't count as the next research to
    // wait for.
    Statistics().timers.SetTime("LeadershipResearch", "a", start, 20 * 86400);
    EXPECT_EQ(left(), TimeSpan::Max());
    Statistics().timers.SetTime("DefenseResearch", "b", start, 7200);
    EXPECT_EQ(left(), TimeSpan::FromHours(2));

    EXPECT_FALSE(techtree.HasCompletedResearch(Statistics(), after(1.9)));
    // Research is complete at the very moment its time runs out: 7200 seconds are exactly two
    // hours.
    EXPECT_TRUE(techtree.HasCompletedResearch(Statistics(), after(2)));
    EXPECT_FALSE(techtree.HasCompletedResearch(ResearchCategory::LeadershipResearch, Statistics(), after(2)));
    EXPECT_TRUE(techtree.IsResearching(ResearchCategory::DefenseResearch, Statistics()));
    Statistics().timers.ClearEntry("DefenseResearch");
    EXPECT_FALSE(techtree.HasCompletedResearch(Statistics(), after(3)));

    Counter updated(boosts.BoostsUpdated);
    // Research can change boosts, so its notification has to reach those who listen to the boosts,
    // and only once.
    techtree.NotifyTechtreeUpdated();
    EXPECT_EQ(updated.Take(), 1);
}

}  // namespace
}  // namespace velmora
