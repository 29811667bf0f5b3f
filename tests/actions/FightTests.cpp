// Sectors, boss fights and the items that are used in them.

#include "actions/Database.h"
#include "actions/FightItemTransactions.h"
#include "actions/SectorTransactions.h"

namespace velmora::transaction {
namespace {

using Boost = TemporaryBoostType;
using Item = ConsumableItemType;

// Books fight transactions on a newly made rich player and compares the database with totals
// worked out from the values he starts with. Several tests ask CheckPreConditions first; Book then
// applies the transaction, and the test reads the result from db, while the listener collects what
// was announced. Heard() returns what has come in since its last call, so its place in a test
// decides which bookings it covers. Members are built in the order of their declaration, so the
// platform and the listener are there before RichPlayer() runs.
class FightTransactions : public testing::Test {
protected:
    double BoostLeft(Boost boost) const { return db.ShipData.boosts.GetTemporaryBoostTime(boost); }
    int Items(Item item) const { return db.Inventory.Consumables.GetItemCount(item); }

    TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
};

TEST_F(FightTransactions, KillsEarnCreditsAndRunBoostsDown) {
    KillLevelEnemyTransaction kill(3, 250, KillLevelEnemyTransaction::Context::HyperDrive, true);
    kill.SetTimeElapsed(20);
    Book(db, kill);
    // The 250 is the sum for all three kills, not for each: 5000 + 250 in the inventory, and 10 +
    // 250 in the sector's statistics.
    EXPECT_EQ(db.Inventory.Currencies.Credits, 5250);
    EXPECT_EQ(db.Statistics.currencies.Credits.Sector, 260);
    EXPECT_EQ(db.Statistics.progress.KilledEnemiesInSector, 8);
    EXPECT_EQ(db.Statistics.kills.enemies, 3u);
    EXPECT_EQ(BoostLeft(Boost::HyperDrive), 40);
    EXPECT_EQ(listener.Heard(), "credits+ 250, sector");
    // The same object is booked once more with the 40 seconds the boost has left, which must bring
    // it to exactly 0.
    kill.SetTimeElapsed(40);
    Book(db, kill);
    EXPECT_EQ(BoostLeft(Boost::HyperDrive), 0);
    EXPECT_FALSE(kill.CanBeMerged(KillLevelEnemyTransaction(1, false)))
        << "kills in different contexts can't be merged";
}

TEST_F(FightTransactions, ACompletedSectorPaysAndLeadsOn) {
    Book(db, CompleteSectorTransaction_v2());
    EXPECT_EQ(db.Statistics.progress.CurrentSector(), 13);
    EXPECT_EQ(db.Statistics.progress.KilledEnemiesInSector, 0);
    EXPECT_EQ(db.Statistics.kills.boss, 0u);

    CompleteSectorTransaction_v2 boss;
    boss.SetBoss(true);
    boss.SetCredits(1000);
    boss.SetCollectedDarkMatter(7);
    // Two calls for one part add up: 4 in stock + 2 + 1 = 7. The ship statistics count just the 3
    // that were won.
    boss.AddShipPart("wing", 2);
    boss.AddShipPart("wing", 1);
    boss.AssignTech(1, "bomb");
    boss.AddItem(Item::Scrap, 5);
    boss.AddItem(Item::RepairKit, 1);
    boss.AddTokenDrop("moon", 4);
    Book(db, boss);
    EXPECT_EQ(db.Statistics.kills.boss, 1u);
    EXPECT_EQ(db.Inventory.Currencies.CollectedDarkMatter, 107);
    // The 1000 credits go into the sum of the dimension, 110 + 1000, while the sum of the sector
    // starts again at 0.
    EXPECT_EQ(db.Statistics.currencies.Credits.Dimension, 1110);
    EXPECT_EQ(db.Statistics.currencies.Credits.Sector, 0);
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 7);
    EXPECT_EQ(db.Statistics.ship.Fragments, 3u);
    EXPECT_EQ(*db.ShipData.techs.GetAssignedTech(1), "bomb");
    EXPECT_EQ(Items(Item::Scrap), 25);
    // Counts the 5 won here; the 20 that the player began with are not in it.
    EXPECT_EQ(db.Statistics.ship.Scrap, 5u);
    EXPECT_EQ(db.Statistics.events.GetEventBossDrop("moon", 13), 4) << "in the sector that was completed";
    EXPECT_EQ(listener.Heard(), "");
}

TEST_F(FightTransactions, ALostBossFightEndsHyperDriveAndBountyRush) {
    Book(db, BossFailedTransaction(20, true));
    EXPECT_EQ(db.ShipData.boosts.BountyRushCount, 0);
    EXPECT_EQ(BoostLeft(Boost::HyperDrive), 0);
    // This boost loses just the 20 seconds played, 60 - 20. HyperDrive would have 40 left by the
    // same sum, but the lost fight cuts it to 0.
    EXPECT_EQ(BoostLeft(Boost::Credits_x2), 40);
    EXPECT_EQ(listener.Heard(), "boosts, rush");
}

TEST_F(FightTransactions, TheJumpPaysWhatThePlayerSaw) {
    // Dimension and collected dark matter must be those of the database, here 2 and 100. A jump
    // worked out from other values is refused.
    EXPECT_FALSE(DimensionJumpTransaction(1, 12, 100, 1.5).CheckPreConditions(db));
    EXPECT_FALSE(DimensionJumpTransaction(2, 12, 99, 1.5).CheckPreConditions(db));
    DimensionJumpTransaction jump(2, 12, 100, 1.5);
    jump.AddItems(Item::HyperDrive_120sec, 2);
    ASSERT_TRUE(jump.CheckPreConditions(db));
    Book(db, jump);
    // 400 owned + 100 collected * 1.5 = 550.
    EXPECT_EQ(db.Inventory.Currencies.DarkMatter, 550);
    EXPECT_EQ(db.Inventory.Currencies.CollectedDarkMatter, 0);
    EXPECT_EQ(db.Inventory.Currencies.Credits, 0);
    EXPECT_EQ(db.Statistics.currencies.Credits.Accumulated, 1110);
    EXPECT_EQ(Items(Item::HyperDrive_120sec), 22);
    // Relies on the ship properties having the values 0 to 3; one with a higher value would not be
    // checked here.
    for (int property = 0; property < 4; ++property)
        EXPECT_EQ(db.ShipData.upgrades.GetLevel(ShipPropertyType(property)), 1);
    EXPECT_EQ(db.Statistics.progress.CurrentSector(), 1);
    EXPECT_EQ(db.Statistics.progress.HighestSector(), 12);
    EXPECT_EQ(db.Statistics.progress.Dimension, 3);
}

TEST_F(FightTransactions, ARepairCostsAKitOrCrystals) {
    Book(db, UseRepairKitTransaction(true));
    EXPECT_EQ(Items(Item::RepairKit), 19);
    EXPECT_EQ(db.Statistics.consumables.counts.Get(Item::RepairKit), 1u);
    Book(db, UseRepairKitTransaction(299.5, true));
    // The kit was paid first, so the crystals are untouched until now: 300 - 299.5 = 0.5. The
    // statistics keep whole crystals and drop the half.
    EXPECT_EQ(db.Inventory.Currencies.Crystals, 0.5);
    EXPECT_EQ(db.Statistics.shop.CrystalsSpent, 299u);
    EXPECT_EQ(listener.Heard(), "inventory, crystals-");
    EXPECT_FALSE(UseRepairKitTransaction(1.0, true).CheckPreConditions(db));
    db.Inventory.Consumables.SetItemCount(Item::RepairKit, 0);
    EXPECT_FALSE(UseRepairKitTransaction(true).CheckPreConditions(db));
}

TEST_F(FightTransactions, BoostsGrowAfterThePlayedTimeIsOff) {
    Book(db, UseHyperDriveTransaction(Item::HyperDrive_120sec, 120, 4, true));
    // 60 left - 4 played + 120 new = 176. The other running boost loses the same 4 seconds.
    EXPECT_EQ(BoostLeft(Boost::HyperDrive), 176);
    EXPECT_EQ(BoostLeft(Boost::Credits_x2), 56);
    EXPECT_EQ(Items(Item::HyperDrive_120sec), 19);
    EXPECT_EQ(listener.Heard(), "inventory, boosts");

    // With no stock of Item::None, the use without an advert has nothing to pay with and must
    // fail; the one with an advert needs no item.
    db.Inventory.Consumables.SetItemCount(Item::None, 0);
    const UseDoubleMGDamageItemTransaction item(Item::None, 30, false, 0, true);
    EXPECT_FALSE(item.CheckPreConditions(db));
    UseDoubleMGDamageItemTransaction advert(Item::None, 30, true, 56, true);
    ASSERT_TRUE(advert.CheckPreConditions(db));
    Book(db, advert);
    // Shows the order: the 56 seconds come off before the 30 are added. The other way round,
    // nothing would be left of the new boost.
    EXPECT_EQ(BoostLeft(Boost::MGDamage_x2), 30);
    EXPECT_EQ(BoostLeft(Boost::Credits_x2), 0);
    Book(db, UseDoubleCreditsItemTransaction(Item::Credits_x2_4h, 10, false, 0, false));
    EXPECT_EQ(BoostLeft(Boost::Credits_x2), 10);
    EXPECT_EQ(Items(Item::Credits_x2_4h), 19);
}

TEST_F(FightTransactions, BountyRushesCountDownToNone) {
    Book(db, UseBountyRushTransaction(Item::BountyRush_x5, 7));
    EXPECT_EQ(db.ShipData.boosts.BountyRushCount, 10);
    // One announcement comes from the use above and ten from the countdown, since a replay also
    // reports "rush". The loop ends when the precondition fails at 0.
    ReduceBountyRushTransaction fight;
    while (fight.CheckPreConditions(db)) Book(db, fight, true);
    EXPECT_EQ(db.ShipData.boosts.BountyRushCount, 0);
    EXPECT_EQ(listener.Heard(), "rush, rush, rush, rush, rush, rush, rush, rush, rush, rush, rush");
}

TEST_F(FightTransactions, AbilitiesAreCountedAndFitted) {
    UseTechTransaction uses("bomb", Day(1), true);
    uses.Merge(UseTechTransaction("laser", Day(1), true));
    uses.Merge(UseTechTransaction("bomb", Day(1), true));
    // Merging keeps one step of the version for each use, though "bomb" and "laser" are just two
    // techs.
    EXPECT_EQ(uses.DBIncrement(), 3);
    Book(db, uses);
    EXPECT_EQ(db.Statistics.techsUsed.GetUsedTechCount("bomb"), 2u);
    EXPECT_EQ(listener.Heard(), "tech");

    AssignTechTransaction slots(1, "laser", true);
    slots.Merge(AssignTechTransaction(0, "bomb", true));
    // A later choice for a slot replaces the earlier one but keeps its place, so slot 1 is still
    // announced first, and "laser" is never heard.
    slots.Merge(AssignTechTransaction(1, "", true));
    Book(db, slots);
    EXPECT_EQ(listener.Heard(), "slot 1 <empty>, slot 0 bomb");
    EXPECT_EQ(*db.ShipData.techs.GetAssignedTech(0), "bomb");
}

}  // namespace
}  // namespace velmora::transaction
