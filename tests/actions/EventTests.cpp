// Boss fights, chests and rewards of an event.

#include "actions/Database.h"
#include "actions/EventFightTransactions.h"
#include "actions/EventRewardTransactions.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {
namespace {

using Item = ConsumableItemType;

// Gives each test a fresh rich player, whose event "moon" hasn't been played yet. Tests fill in a
// transaction, ask CheckPreConditions where refusal matters, and book it, since Book itself checks
// nothing.
class EventActions : public testing::Test {
protected:
    int Items(Item item) const { return db.Inventory.Consumables.GetItemCount(item); }
    // Energy comes back with time, so it is read at the same fixed day on which the tests spend
    // it.
    float Energy() const {
        return std::as_const(db.Inventory.energy).GetEnergyCount(EnergyTypes::EventEnergy, Day(20000));
    }

    TestPlatform platform;
    TransactionDB db = RichPlayer();
    // Refers into db and therefore has to be declared after it.
    db::StatisticsEventProgress& progress = db.Statistics.eventProgress;
};

TEST_F(EventActions, DamageStaysUntilTheBossIsDestroyed) {
    EventBossDamageTransaction lost("moon");
    lost.SetEnergyUsage(EnergyTypes::EventEnergy, 2, Day(20000));
    // The second fight reports 70 and the boss then has 70, not 100: the value replaces the old
    // one.
    for (const double damage : {30.0, 70.0}) {
        lost.SetDamage(damage);
        Book(db, lost);
        EXPECT_EQ(progress.GetBossDamage("moon"), damage);
    }
    // Two fights at 2 energy each leave 1 of the 5 the player starts with; no time passes between
    // them.
    EXPECT_EQ(Energy(), 1);
    EXPECT_EQ(progress.GetLastFight("moon"), Day(20000));

    EventBossDestroyedTransaction_v5 won("moon");
    // No doubler is used here: 20 + 10 = 30 points.
    won.SetEP(10, Item::DarkMoon_EP, Item::None);
    won.SetFriendId("ada", Day(20000));
    Book(db, won);
    EXPECT_EQ(progress.GetBossDamage("moon"), 0);
    EXPECT_EQ(progress.getEventProgress("moon"), 2);
    EXPECT_EQ(Items(Item::DarkMoon_EP), 30);
    EXPECT_EQ(Energy(), 1) << "this fight used no energy";
    EXPECT_EQ(db.Inventory.friends.friendsCounter.GetCount("useship_ada", Day(20000)), 1);
    EXPECT_EQ(db.Inventory.friends.friendsCounter.EntryCount(), 1);
}

TEST_F(EventActions, TheWinsOwnPointsPayForTheReward) {
    EventBossDestroyedTransaction_v5 won("moon");
    won.SetEP(20, Item::DarkMoon_EP, Item::Regular_EP_Doubler);
    // Two repair kits for 41 points. The player has 20, so a win of 20 falls one short and a win
    // of 21 fits exactly.
    won.AddItemReward(Item::RepairKit, 2, 41);
    won.SetBossRewardInc("list", 1);
    EXPECT_FALSE(won.CheckPreConditions(db)) << "one point short";
    won.SetEP(21, Item::DarkMoon_EP, Item::Regular_EP_Doubler);
    ASSERT_TRUE(won.CheckPreConditions(db));
    Book(db, won);
    EXPECT_EQ(Items(Item::DarkMoon_EP), 0);
    EXPECT_EQ(Items(Item::RepairKit), 22);
    // One doubler is used up, but the transaction adds the 21 points as given and doesn't double
    // them itself.
    EXPECT_EQ(Items(Item::Regular_EP_Doubler), 19);
    EXPECT_EQ(progress.GetTakenBossRewardIdx("list"), 1);
    // 20 + 21 points would pay for the reward again, so the missing doubler is the one reason to
    // refuse.
    db.Inventory.Consumables.SetItemCount(Item::DarkMoon_EP, 20);
    db.Inventory.Consumables.SetItemCount(Item::Regular_EP_Doubler, 0);
    EXPECT_FALSE(won.CheckPreConditions(db)) << "no doubler";
}

TEST_F(EventActions, OldWinsReplayAsTheyWere) {
    const auto replay = [&](TransactionV1Type type, const engine::Bytes& body) {
        // Builds the stored form of a transaction, with a common head and a body that depends on
        // the type, and reads it back the way saved ones are read.
        const auto old = TransactionV1Manager::Instance().Deserialize(
            Made(static_cast<int32_t>(type), U(7), int64_t{0}, "1.0.0", "", body));
        ASSERT_TRUE(old);
        Book(db, *old, true);
    };
    const engine::Bytes free = Made(0, 0.0f, Day(1));
    replay(TransactionV1Type::EventBossDestroyed, Made("moon", 7, free));
    // The oldest form names no item for its 7 points; they go to this one: 20 + 7 = 27.
    EXPECT_EQ(Items(Item::Christmas_2017_EP), 27);
    replay(TransactionV1Type::EventBossDestroyed_v3, Made("moon", 7, 44, free, 0, 1, "<empty>", Day(0)));
    EXPECT_EQ(Items(Item::DarkMoon_EP), 27);
    EXPECT_EQ(progress.GetTakenBossRewardIdx("moon"), 1);
    EXPECT_EQ(progress.GetLastFight("moon"), Day(0))
        << "wins before version 5 don't set the time of the last fight";
}

TEST_F(EventActions, RewardsAreTakenInTheirOrder) {
    // Tries to take one reward for 8 tokens and books it if it is allowed. The result tells
    // whether it was.
    const auto take = [&](int index) {
        TakeEventRewardTransaction_v2 reward("moon", "DarkMoon", index);
        reward.SetUsedTokens(Item::DarkMoon_Key, 8);
        reward.AddCurrency(Currency::Credits, 300);
        reward.AddCurrency(Currency::DarkMatter, 5);
        reward.AddFragments("wing", 1);
        const bool isNext = reward.CheckPreConditions(db);
        if (isNext) Book(db, reward);
        return isNext;
    };
    // The second reward is refused before the first is taken, and a taken one can't be taken
    // twice.
    EXPECT_FALSE(take(1));
    EXPECT_TRUE(take(0));
    EXPECT_FALSE(take(0));
    EXPECT_TRUE(take(1));
    EXPECT_FALSE(take(2)) << "too few tokens";
    // 20 - 8 - 8 = 4, too few for a third. The sums below also contain exactly two rewards: 5000 +
    // 2 * 300 credits and 4 + 2 fragments.
    EXPECT_EQ(Items(Item::DarkMoon_Key), 4);
    EXPECT_EQ(db.Inventory.Currencies.Credits, 5600);
    EXPECT_EQ(db.Inventory.Currencies.DarkMatter, 410);
    // Dark matter from rewards doesn't count as collected.
    EXPECT_EQ(db.Inventory.Currencies.CollectedDarkMatter, 100);
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 6);
}

TEST_F(EventActions, MapChestsOpenOnceAndResetsComeDaily) {
    OpenEventMapChestTransaction chest("moon", 1);
    chest.AddItem(Item::RepairKit, 1);
    ASSERT_TRUE(chest.CheckPreConditions(db)) << "an event that was never played stands at its first step";
    Book(db, chest);
    // Opening the chest has moved the event on to step 2, so the chest of step 1 no longer fits.
    EXPECT_FALSE(chest.CheckPreConditions(db));
    EXPECT_EQ(progress.getEventProgress("moon"), 2);

    // Both exist from the start, so after the first reset the day is the one difference between
    // them.
    ResetEventProgressTransaction today("moon", Day(20000)), tomorrow("moon", Day(20001));
    ASSERT_TRUE(today.CheckPreConditions(db));
    Book(db, today);
    EXPECT_EQ(progress.getEventProgress("moon"), 1);
    EXPECT_FALSE(today.CheckPreConditions(db));
    EXPECT_TRUE(tomorrow.CheckPreConditions(db));

    EXPECT_FALSE(
        RefillEnergyTransaction(301, EnergyTypes::EventEnergy, 5, Day(20000)).CheckPreConditions(db));
    // Costs exactly the 300 crystals the player has, where 301 was refused. A refill may exceed
    // the maximum of 5: 5 + 5 = 10.
    Book(db, RefillEnergyTransaction(300, EnergyTypes::EventEnergy, 5, Day(20000)));
    EXPECT_EQ(Energy(), 10);
    EXPECT_EQ(db.Inventory.Currencies.Crystals, 0);
}

}  // namespace
}  // namespace velmora::transaction
