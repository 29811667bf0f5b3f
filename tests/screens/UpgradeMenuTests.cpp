/*
 * Uses the upgrade menu as a player would: opens it from the HUD, buys, closes it, and compares
 * texts, levels and credits with the ship's own prices. The fixture starts with four properties at
 * level 1 and sector 20 reached. Tests set credits and factor before they open the menu, because
 * opening it can change the chosen factor.
 */
#include <limits>

#include "core/BackKey.h"
#include "screens/Hud.h"

using engine::ScreenReader;

namespace velmora {
namespace {

using Factor = UpgradeMultiplierType;

/// The real menu and the real prices, used by finger.
struct UpgradeMenu : Hud {
    using enum ShipPropertyType;

    UpgradeMenu() {
        for (const ShipPropertyType type : {Missile, MachineGun, Abilities, Hull})
            Ship().upgrades.SetLevel(type, 1);
        Statistics().progress.SetHighestSector(20);
        Show("screens/layers/Menu");
        Show("hud/Hud");
        Frame(2);
    }
    // Returns a reference, so a test sets the balance by assigning to it, without a purchase or
    // reward.
    double& Credits() { return Inventory().Currencies.Credits; }
};

TEST_F(UpgradeMenu, MaxBuysWhatTheButtonShowsForItsExactPrice) {
    ship.SetUpgradeFactor(Factor::Max);
    const double price = ship.GetShipPropertyUpgradeCost(Missile, 137);
    Credits() = price;
    Tap("Bottom/Upgrades");
    EXPECT_TRUE(Shows("Level 1 +137")) << ScreenReader::Describe();
    // The fight goes on behind the menu, and the offer changes with the credits.
    Credits() = ship.GetShipPropertyUpgradeCost(Missile, 138);
    Frame();
    EXPECT_TRUE(Shows("Level 1 +138")) << ScreenReader::Describe();
    Tap("Unlocked/Upgrade");  // the first row
    // 1 + 138 = 139, and the exact price leaves no credits over.
    EXPECT_EQ(ship.GetLevel(Missile), 139);
    EXPECT_EQ(Credits(), 0);
    // With nothing left, Max still offers one level, and the tap below is refused without changing
    // the level.
    EXPECT_TRUE(Shows("Level 139 +1")) << ScreenReader::Describe();
    Tap("Unlocked/Upgrade");
    EXPECT_EQ(ship.GetLevel(Missile), 139);
    EXPECT_TRUE(Shows("Not enough credits"));
}

TEST_F(UpgradeMenu, ItOpensWithAChoiceThatCanBePaid) {
    // The credits pay for exactly this many machine gun levels. With 10, a choice of 100 falls to
    // 10; with none it stays, as no choice can be paid. Max is never changed. In sector 5 the
    // choice falls to 1 although 100 levels could be paid.
    const struct {
        int sector, affordable;
        Factor before, after;
    } cases[] = {{20, 10, Factor::Factor100, Factor::Factor10},
                 {20, 1, Factor::Factor100, Factor::Factor1},
                 {20, 0, Factor::Factor100, Factor::Factor100},
                 {20, 100, Factor::Factor100, Factor::Factor100},
                 {20, 1, Factor::Max, Factor::Max},
                 {5, 100, Factor::Factor100, Factor::Factor1}};
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << each.sector << " " << each.affordable);
        Statistics().progress.SetHighestSector(each.sector);
        // No other property is cheaper.
        Credits() = ship.GetShipPropertyUpgradeCost(MachineGun, each.affordable);
        ship.SetUpgradeFactor(each.before);
        Tap("Bottom/Upgrades");
        EXPECT_EQ(ship.UpgradeFactor(), each.after);
        Tap("Window/CloseButton");
    }
}

TEST_F(UpgradeMenu, ForPlayersOfTheFirstVersionsItOffersTheHullAndPausesTheGame) {
    for (const bool isOld : {true, false}) {
        // The two versions lie on either side of the change: 1.5.0 gets the hull and a pause,
        // 1.6.0 neither.
        Statistics().meta.InstallVersion = isOld ? "1.5.0" : "1.6.0";
        Tap("Bottom/Upgrades");
        EXPECT_EQ(Shows("Hull"), isOld);
        EXPECT_EQ(TimeManager::Instance().TimeFactor(), isOld ? 0 : 1);
        const engine::vec2 besideIt = engine::Canvas::ScreenSize() * engine::vec2(0.5f, 0.68f);
        EXPECT_EQ(engine::Interface::Covers(besideIt), isOld)
            << "touches beside the menu reach the fight only if it goes on";
        EXPECT_TRUE(BackKey::Press());
        Frame(5);
        EXPECT_EQ(TimeManager::Instance().TimeFactor(), 1);
    }
}

TEST_F(UpgradeMenu, EndlessCreditsDontStopTheGame) {
    // No price ever exceeds these credits, so the search for the most levels needs another end.
    // The check leaves the number open.
    Credits() = std::numeric_limits<double>::infinity();
    ship.SetUpgradeFactor(Factor::Max);
    Tap("Bottom/Upgrades");
    EXPECT_TRUE(Shows("Level 1 +")) << ScreenReader::Describe();
}

}  // namespace
}  // namespace velmora
