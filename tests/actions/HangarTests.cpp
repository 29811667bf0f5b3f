// Upgrades, parts and boosts that the player buys for the ship.

#include "actions/Database.h"
#include "actions/HangarTransactions.h"

namespace velmora::transaction {
namespace {

using Item = ConsumableItemType;
using Property = ShipPropertyType;

// Buys things for the ship and checks that the price is taken, that a purchase which can't be paid
// is refused, and that choices and marks are remembered. The first two tests let the purchase use
// up what it needs, so asking CheckPreConditions again after Book shows that the price is gone. A
// replay goes through Book with true and is booked without that check having passed.
TEST(Hangar, UpgradesCostCreditsAlsoInAReplay) {
    const TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
    UpgradeShipPropertyTransaction upgrades(Property::MachineGun, 2, 3000, true);
    upgrades.Merge(UpgradeShipPropertyTransaction(Property::Hull, 1, 500, true));
    // Merged purchases are paid and applied as one: 3000 + 500 + 1000 leaves 500 of 5000 credits,
    // and the machine gun gains 2 + 1 levels.
    upgrades.Merge(UpgradeShipPropertyTransaction(Property::MachineGun, 1, 1000, true));
    ASSERT_TRUE(upgrades.CheckPreConditions(db));
    Book(db, upgrades);
    EXPECT_EQ(db.Inventory.Currencies.Credits, 500);
    EXPECT_EQ(db.ShipData.upgrades.GetLevel(Property::MachineGun), 3);
    EXPECT_EQ(listener.Heard(), "dps, upgrade 0, upgrade 3, credits-");

    EXPECT_FALSE(upgrades.CheckPreConditions(db));
    // 500 credits can't pay 4500, so level and listener show no change. The version still has to
    // move by the 3 merged purchases, or the records after it would no longer fit.
    Book(db, upgrades, true);
    EXPECT_EQ(db.ShipData.upgrades.GetLevel(Property::MachineGun), 3);
    EXPECT_EQ(db.LatestTransaction(), 7u + 3 + 3)
        << "the version also counts a replayed purchase that can't be paid";
    EXPECT_EQ(listener.Heard(), "");
}

TEST(Hangar, BoostersAndDarkMatterNeedTheirPrice) {
    const TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
    UseBoosterTransaction booster;
    booster.AddShipPart("wing", 3);
    EXPECT_TRUE(booster.CheckPreConditions(TransactionDB("POOR")))
        << "a booster without a cost needs no items";
    // The price is the player's whole stock of 20, so a second use must fail.
    booster.AddCost(Item::ShipToken_Advanced, 20);
    ASSERT_TRUE(booster.CheckPreConditions(db));
    Book(db, booster);
    EXPECT_FALSE(booster.CheckPreConditions(db));
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 7);
    EXPECT_EQ(db.Statistics.ship.Fragments, 3u);

    BuyDarkMatterUpgradeTransaction boost(true);
    // Again the whole stock, 400 dark matter, so the check after the booking fails.
    boost.AddUpgrade(BoostType::HullInc, 1, 400);
    ASSERT_TRUE(boost.CheckPreConditions(db));
    Book(db, boost);
    EXPECT_FALSE(boost.CheckPreConditions(db));
    EXPECT_EQ(db.ShipData.boosts.GetPermanentBoost(BoostType::HullInc), 1);
    EXPECT_EQ(db.Statistics.currencies.SpentDarkMatter, 400);
    // Covers both bookings, as Heard() was not called in between: the booster announces nothing.
    EXPECT_EQ(listener.Heard(), "boosts, dark matter-");
}

TEST(Hangar, FitsPartsAndRemembersWhatWasSeen) {
    const TestPlatform platform;
    TransactionDB db = RichPlayer();
    SelectShipPartTransaction choice;
    // One transaction carries a part for one place and a colour for another; neither needs the
    // other.
    choice.SelectShipPart(ShipPartType::Wing, "fin");
    choice.SelectShipColor(ShipPartType::Cockpit, ShipColorStyle::Red);
    Book(db, choice);
    EXPECT_EQ(*db.ShipData.config.GetAssignedPart(ShipPartType::Wing), "fin");
    EXPECT_EQ(db.ShipData.config.GetAssignedStyle(ShipPartType::Cockpit), ShipColorStyle::Red);
    Book(db, MarkShipPartTransaction("fin", 2));
    // The later mark has the lower number and must not take back the higher one.
    Book(db, MarkShipPartTransaction("fin", 1));
    EXPECT_TRUE(db.ShipData.markers.HasSeenShipPart("fin", 2));
    Book(db, MarkTechTransaction("bomb"));
    EXPECT_TRUE(db.ShipData.markers.HasSeenTech("bomb"));
}

}  // namespace
}  // namespace velmora::transaction
