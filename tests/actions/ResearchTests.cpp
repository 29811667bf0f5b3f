// Research takes its time, which adverts, crystals and items shorten.

#include "actions/ResearchTransactions.h"

#include "actions/Database.h"

namespace velmora::transaction {
namespace {

using engine::DateTime;
using engine::TimeSpan;
using Item = ConsumableItemType;

// Each test gets a fresh player and one prepared research, not yet booked. Its price is 15 dust
// and its time an hour, so a test can pay it once from the 20 dust that the player starts with.
class Research : public testing::Test {
protected:
    Research() {
        start.SetTiming(now, 3600);
        start.AddCost(Item::Radogen_Dust, 15);
    }
    // The claim is dated the given number of seconds after the start. It is checked but not
    // booked, so a test can ask repeatedly without changing the player.
    bool CanClaim(double seconds, const char* id = "laser") const {
        return ClaimResearchTransaction("Offense", id, now + TimeSpan::FromSeconds(seconds))
            .CheckPreConditions(db);
    }

    TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
    const DateTime now = Day(20000);
    StartResearchTransaction start{"Offense", "laser"};
};

TEST_F(Research, IsClaimedOnceItsTimeIsOver) {
    EXPECT_FALSE(CanClaim(9999)) << "no research was started";
    ASSERT_TRUE(start.CheckPreConditions(db));
    Book(db, start);
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(Item::Radogen_Dust), 5);
    EXPECT_FALSE(StartResearchTransaction("Offense", "bomb").CheckPreConditions(db))
        << "each field allows one research at a time";
    EXPECT_TRUE(StartResearchTransaction("Defense", "hull").CheckPreConditions(db));

    // The speed-up is taken off the whole time: 3600 - 1800 leaves 1800 seconds. The claim is
    // refused at 1799 and allowed at exactly 1800.
    SpeedupResearchTransaction advert("Offense", 1800);
    advert.SetAdWatched();
    Book(db, advert);
    EXPECT_FALSE(CanClaim(1799));
    EXPECT_TRUE(CanClaim(1800));
    // The time is over, but the claim must also name the research that runs in the field.
    EXPECT_FALSE(CanClaim(1800, "bomb"));
    Book(db, ClaimResearchTransaction("Offense", "laser", now + TimeSpan::FromSeconds(1800)));
    // Neither the start nor the advert raised an event. Reading the events also empties the list,
    // so the check at the end covers the second start alone.
    EXPECT_EQ(listener.Heard(), "techtree");
    EXPECT_EQ(db.ShipData.techtree.GetLevel("laser"), 1);
    EXPECT_FALSE(CanClaim(9999));
    EXPECT_FALSE(start.CheckPreConditions(db)) << "too little dust is left";

    // Exactly the price is enough; nothing has to be left over.
    db.Inventory.Consumables.SetItemCount(Item::Radogen_Dust, 15);
    ASSERT_TRUE(start.CheckPreConditions(db));
    Book(db, start);
    EXPECT_FALSE(CanClaim(3599)) << "the old speed-up is gone";
    EXPECT_EQ(listener.Heard(), "");
}

// No research is started here, so the price alone decides. The same transaction is priced anew for
// each case.
TEST_F(Research, IsSpedUpForCrystalsOrItems) {
    SpeedupResearchTransaction speedup("Offense", 10);
    // The player has plenty of credits, but they aren't accepted as payment, whatever the amount.
    speedup.SetCurrencyCost(Currency::Credits, 1);
    EXPECT_FALSE(speedup.CheckPreConditions(db));
    // The player owns 300 crystals. The half crystal must not be rounded away, or this price would
    // pass.
    speedup.SetCurrencyCost(Currency::Crystals, 300.5);
    EXPECT_FALSE(speedup.CheckPreConditions(db));
    speedup.SetCurrencyCost(Currency::Crystals, 300);
    ASSERT_TRUE(speedup.CheckPreConditions(db));
    Book(db, speedup);
    EXPECT_EQ(db.Inventory.Currencies.Crystals, 0);
    EXPECT_EQ(listener.Heard(), "crystals-");

    speedup.SetItemCost(Item::Scrap, 21);
    EXPECT_FALSE(speedup.CheckPreConditions(db));
    speedup.SetItemCost(Item::Scrap, 20);
    // The crystals are down to 0 by now, so this passes because the item price has replaced the
    // crystal price instead of adding to it.
    ASSERT_TRUE(speedup.CheckPreConditions(db));
    Book(db, speedup, true);
    EXPECT_EQ(db.Inventory.Consumables.GetItemCount(Item::Scrap), 0);
    EXPECT_EQ(listener.Heard(), "") << "a replay raises no events";
}

}  // namespace
}  // namespace velmora::transaction
