// What the player buys, wins, is given and exchanges.

#include "actions/CheatTransactions.h"
#include "actions/Database.h"
#include "actions/DevMsgTransactions.h"
#include "actions/FreeRewardTransactions.h"
#include "actions/PremiumPurchaseTransactions.h"
#include "actions/RewardTransactions.h"
#include "actions/ShopTransactions.h"
#include "core/config/shop/ShopBundleConfig.h"

namespace velmora::transaction {
namespace {

using engine::TimeSpan;
using Item = ConsumableItemType;

// The expected numbers build on the stock of the rich player, among it 5000 credits, 300 crystals,
// 400 dark matter, 5 energy and 20 of each item used here.
class Rewards : public testing::Test {
protected:
    int Items(Item item) const { return db.Inventory.Consumables.GetItemCount(item); }
    // Energy grows back with time, so a count holds for one moment and the caller has to name it.
    float Energy(engine::DateTime time) const {
        return std::as_const(db.Inventory.energy).GetEnergyCount(EnergyTypes::DailyEnergy, time);
    }

    TestPlatform platform;
    Listener listener;
    TransactionDB db = RichPlayer();
    // This refers into db and therefore has to be declared after it. It shows the balance after
    // each booking without being read again.
    const db::Currencies& money = db.Inventory.Currencies;
};

TEST_F(Rewards, APurchaseIsDeliveredOnce) {
    const auto now = Day(20000);
    PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, "pack",
                                           "com.pack", "t-1", "{}", now);
    purchase.AddCrystals(50);
    purchase.AddDarkMatter(10);
    purchase.AddItenm(Item::RepairKit, 2);
    purchase.AddEnergy(EnergyTypes::DailyEnergy, 7);
    purchase.AddFragments("wing", 3);
    purchase.SetPremiumBoost(PermanentPremiumBoostType::CreditsDoubler);
    // The price is given in hundredths, so 499 is reported as 4.99.
    purchase.SetCurrency("EUR", 499);
    ASSERT_TRUE(purchase.CheckPreConditions(db));
    Book(db, purchase);
    EXPECT_EQ(money.Crystals, 350);
    EXPECT_EQ(money.DarkMatter, 410);
    // Bought dark matter raises the balance from 400 to 410 but leaves the collected amount as it
    // was. Dark matter from offline fights raises both.
    EXPECT_EQ(money.CollectedDarkMatter, 100);
    EXPECT_EQ(Items(Item::RepairKit), 22);
    EXPECT_EQ(Energy(now), 12) << "5 from the start and 7 from the purchase";
    EXPECT_EQ(db.ShipData.fragments.GetCount("wing"), 7);
    EXPECT_TRUE(db.ShipData.boosts.HasPremiumBoost(PermanentPremiumBoostType::CreditsDoubler));
    // The delivery is reported as one purchase, without separate events for the crystals, items
    // and boost in it.
    EXPECT_EQ(listener.Heard(), "purchase 4.99 EUR");
    EXPECT_FALSE(purchase.CheckPreConditions(db)) << "a purchase that the store delivers again is refused";

    // Purchases without an id from the store can't be told apart.
    Book(db, PremiumPurchaseTransaction_v5());
    EXPECT_TRUE(PremiumPurchaseTransaction_v5().CheckPreConditions(db));
    // Both booked purchases count, the one with an id and the one without. Checking a purchase
    // doesn't count it.
    EXPECT_EQ(db.Statistics.shop.GetPremiumPurchaseCount(), 2);
}

TEST_F(Rewards, APurchaseFromAnotherGameBringsItsEnergyNow) {
    PremiumPurchaseTransaction_v5 purchase(PremiumPurchaseTransaction_v5::AppStoreId::GooglePlay, "pack",
                                           "com.pack", "t-1", "{}", Day(20000));
    purchase.AddEnergy(EnergyTypes::DailyEnergy, 7);
    purchase.SetPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    // The energy is used up a day after the date that the purchase was made with. This makes the
    // date of the delivery matter for the result.
    db.Inventory.energy.ReduceEnergy(EnergyTypes::DailyEnergy, 5, Day(20001));
    // Renewing moves the purchase to the day on which it is delivered again. The 7 energy then
    // come on top of what has grown back by that day.
    purchase.Renew(Day(20002));
    Book(db, purchase);
    EXPECT_EQ(Energy(Day(20002)), 12) << "5 regenerated and 7 from the purchase";
    EXPECT_EQ(listener.Heard(), "boosts, inventory") << "the purchase itself isn't reported a second time";
}

// Two bundles are affordable and a third isn't: 300 crystals become 179.5 and then 59, which is
// less than 120.5.
TEST_F(Rewards, BundlesCostTheirCurrency) {
    using Type = ShopBundleConfig::ShopItemType;
    ShopBundleConfig config;
    config.TrackingId = "kits";
    config.Currency = Currency::Crystals;
    config.Amount = 120.5;
    // The list covers a fraction, an item named twice and a type that doesn't exist. A bundle
    // brings 3 whole repair kits, with the fraction cut off, so two bundles raise 20 to 26.
    config.Items = {{Type::RepairKit, 2.9}, {Type::Scrap, 5}, {Type::RepairKit, 1}, {Type(99), 1}};
    BuyShopBundleTransaction bundle(config, true);
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(bundle.CheckPreConditions(db));
        Book(db, bundle);
    }
    EXPECT_FALSE(bundle.CheckPreConditions(db));
    EXPECT_EQ(money.Crystals, 59);
    EXPECT_EQ(Items(Item::RepairKit), 26);
    // The unknown type 99 is skipped. It must not end up as a count of the item None.
    EXPECT_EQ(Items(Item::None), 20);
    EXPECT_EQ(db.Statistics.ship.Scrap, 0u) << "bought scrap doesn't count as collected";
    // The balance keeps fractions but this statistic doesn't: each purchase adds 120, so the total
    // is 240 and not 241.
    EXPECT_EQ(db.Statistics.shop.CrystalsSpent, 240u);
    EXPECT_EQ(db.Statistics.shop.BuyedPackages.Get("kits"), 2u);
    EXPECT_EQ(listener.Heard(), "crystals-, inventory, crystals-, inventory");
}

TEST_F(Rewards, MineralChestsTakeKeys) {
    BuyMineralChestTransaction_v2 chest("big");
    EXPECT_FALSE(chest.CheckPreConditions(db)) << "a chest without a price can't be bought";
    // The player has 20 keys, so 21 is one too many. The next price replaces this one, and using
    // up the last key is allowed.
    chest.SetItemCost(Item::MineralKey_1, 21);
    EXPECT_FALSE(chest.CheckPreConditions(db));
    chest.SetItemCost(Item::MineralKey_1, 20);
    chest.AddReward(Item::Radogen_Dust, 5);
    ASSERT_TRUE(chest.CheckPreConditions(db));
    Book(db, chest);
    EXPECT_EQ(Items(Item::MineralKey_1), 0);
    EXPECT_EQ(Items(Item::Radogen_Dust), 25);
}

TEST_F(Rewards, FlyingChestsGiveRewardsAndCountAdverts) {
    // Opening a chest takes no id. It uses the one set here, notes the time under that id and then
    // clears it.
    Book(db, SetCurrentChestTransaction("gold"));
    Book(db, OpenChestTransaction_v2(false));
    EXPECT_EQ(db.Statistics.chests.OpenedChests, 1u);
    EXPECT_EQ(db.Statistics.chests.GetChestTimestamp("gold"), platform.clock.UtcNow());
    EXPECT_EQ(db.Statistics.chests.CurrentChestId, db::Statistics::Chests::kNoChest);
    EXPECT_EQ(db.Statistics.ads.chest, 0u);
    // A chest without a reward can be opened and leaves the money alone.
    EXPECT_EQ(money.Credits, 5000);

    // The same transaction is booked three times, and each reward that is set replaces the one
    // before. Otherwise the second booking would pay the 100 credits again and the balance would
    // pass 5100. Each booking counts as one advert.
    OpenChestTransaction_v2 chest(true);
    chest.SetCurrencyReward(Currency::Credits, 100);
    Book(db, chest);
    // Items come whole, so 3.9 gives 3.
    chest.SetItemReward(Item::Scrap, 3.9);
    Book(db, chest);
    chest.SetEnergyReward(EnergyTypes::DailyEnergy, 2, Day(20000));
    Book(db, chest);
    EXPECT_EQ(money.Credits, 5100);
    // Credits from a chest count as earned in the sector, which goes from 10 to 110.
    EXPECT_EQ(db.Statistics.currencies.Credits.Sector, 110);
    EXPECT_EQ(Items(Item::Scrap), 23);
    // Scrap from a chest counts as collected, unlike scrap from a bundle or the wheel.
    EXPECT_EQ(db.Statistics.ship.Scrap, 3u);
    EXPECT_EQ(Energy(Day(20000)), 7);
    EXPECT_EQ(db.Statistics.ads.chest, 3u);
}

TEST_F(Rewards, TheCalendarPaysOnceALocalDay) {
    // Tries to take the reward as the game would: it is booked only if the check allows it. A new
    // transaction is made each time, and the result tells whether the day was paid.
    const auto take = [&] {
        DailyRewardTransaction reward;
        reward.SetCrystalReward(10, true);
        const bool isDue = reward.CheckPreConditions(db);
        if (isDue) Book(db, reward);
        return isDue;
    };
    // An hour before midnight UTC on the 30th of March. Two hours of offset make it one o'clock on
    // the 31st, so a new day begins locally without the clock moving.
    platform.clock.SetUtc(engine::DateTime::FromDate(2026, 3, 30, 23));
    EXPECT_TRUE(take());
    EXPECT_FALSE(take());
    platform.clock.SetLocalOffset(TimeSpan::FromHours(2));
    EXPECT_TRUE(take()) << "the local date is already the 31st";
    EXPECT_EQ(db.Statistics.dailyRaffle.RewardsTaken, 2);
    // This leads to the 1st of April in local time, the first day of another month.
    platform.clock.Advance(TimeSpan::FromDays(1));
    EXPECT_TRUE(take());
    EXPECT_EQ(db.Statistics.dailyRaffle.RewardsTaken, 1) << "the count begins anew each month";
    // Now it is the 30th of March again, a day that was already paid.
    platform.clock.Advance(-TimeSpan::FromDays(2));
    EXPECT_FALSE(take()) << "after the clock was set back, no earlier day is paid";
    DailyRewardTransaction earlier;
    earlier.SetCrystalReward(0, false);
    // Booked without asking the check, which would refuse it. The count goes from 1 to 2 although
    // the month differs from the last one, because that month is earlier.
    Book(db, earlier);
    EXPECT_EQ(db.Statistics.dailyRaffle.RewardsTaken, 2) << "only a later month begins anew";
    // Three paid days of 10 crystals each; the refused tries and the reward of 0 add nothing.
    EXPECT_EQ(money.Crystals, 330);
    EXPECT_EQ(listener.Heard(), "crystals+ 10, crystals+ 10, crystals+ 10");
}

TEST_F(Rewards, TheWheelTurnsForItemsAfterTheFreeSpin) {
    // The five hours are there to show that the wheel remembers the day and not the moment.
    WheelOfFortuneTransaction spin("daily", Day(3) + TimeSpan::FromHours(5));
    spin.SetFreeDraw();
    spin.SetCurrencyReward(Currency::DarkMatter, 2.5);
    Book(db, spin);
    // Dark matter keeps its fraction: 400 + 2.5.
    EXPECT_EQ(money.DarkMatter, 402.5);

    WheelOfFortuneTransaction paid("daily", Day(4));
    paid.SetItemReward(Item::Scrap, 2);
    paid.SetItemDraw(Item::Friend_Token, 21);
    EXPECT_FALSE(paid.CheckPreConditions(db));
    paid.SetItemDraw(Item::Friend_Token, 20);
    ASSERT_TRUE(paid.CheckPreConditions(db));
    Book(db, paid);
    EXPECT_EQ(Items(Item::Friend_Token), 0);
    EXPECT_EQ(Items(Item::Scrap), 22);
    EXPECT_EQ(db.Statistics.ship.Scrap, 0u) << "scrap from the wheel doesn't count as collected";
    // The paid spin on day 4 doesn't move this date, which belongs to the free spin. The number of
    // draws counts both.
    EXPECT_EQ(db.Statistics.wheelOfFortune.Get("daily").lastUsed, Day(3));
    EXPECT_EQ(db.Statistics.wheelOfFortune.Get("daily").draws, 2);
}

TEST_F(Rewards, AchievementsAndOccasionsGiveCrystals) {
    // The rank isn't passed in. Taking the reward twice raises the taken rank step by step to 2.
    Book(db, TakeAchievementTransaction("kills", 25, true));
    Book(db, TakeAchievementTransaction("kills", 50, true));
    EXPECT_EQ(db.Statistics.achievements.GetTakenRank("kills"), 2);
    Book(db, MarkAchievementTransaction("kills", AchievementRank::Silver1));
    Book(db, MarkAchievementTransaction("kills", AchievementRank::Bronce2));
    EXPECT_EQ(db.Statistics.achievements.GetSeenRank("kills"), 2);
    Book(db, ObjectiveRewardTransaction("bosses", 5, true));
    OneTimeRewardTransaction welcome("welcome", 20, false);
    ASSERT_TRUE(welcome.CheckPreConditions(db));
    Book(db, welcome);
    EXPECT_FALSE(welcome.CheckPreConditions(db));
    // 300 + 25 + 50 + 5 + 20. The welcome reward is paid like the others, but as it was made with
    // false, it is missing from the events below.
    EXPECT_EQ(money.Crystals, 400);
    EXPECT_EQ(listener.Heard(), "crystals+ 25, crystals+ 50, crystals+ 5");
}

TEST_F(Rewards, ConvertersNeedAllTheirItems) {
    EXPECT_FALSE(ItemConverterTransaction("M", Item::Radogen_Dust, 21, Item::Radogen_Shard, 1, false)
                     .CheckPreConditions(db));
    // The price may use up the stock: 20 dust go and 4 shards come, which makes 24.
    ItemConverterTransaction minerals("M", Item::Radogen_Dust, 20, Item::Radogen_Shard, 4, true);
    ASSERT_TRUE(minerals.CheckPreConditions(db));
    Book(db, minerals);
    EXPECT_EQ(Items(Item::Radogen_Dust), 0);
    EXPECT_EQ(Items(Item::Radogen_Shard), 24);
    EXPECT_FALSE(ScrapConverterTransaction(21, Item::RepairKit, 1, false).CheckPreConditions(db));
    Book(db, ScrapConverterTransaction(20, Item::RepairKit, 1, false));
    EXPECT_EQ(Items(Item::RepairKit), 21);
    EXPECT_EQ(db.Statistics.ship.ConvertedScrap, 20u);
    // Two conversions were booked but one event was heard, that of the conversion made with true.
    EXPECT_EQ(listener.Heard(), "inventory");
}

TEST_F(Rewards, ADevelopersGiftComesOnce) {
    DevMsgTransaction_v3 gift("m-1", true);
    gift.AddCrystals(5);
    // The same item added twice adds up: 1 + 2 scrap raise 20 to 23.
    gift.AddItem(Item::Scrap, 1);
    gift.AddItem(Item::Scrap, 2);
    gift.AddPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    gift.AddPremiumBoost(PermanentPremiumBoostType::DamageDoubler);
    gift.Addenergy(EnergyTypes::DailyEnergy, 1, Day(20000));
    // The boost was added twice but is written once, because owning a permanent boost is a yes or
    // no.
    EXPECT_NE(gift.ToJson().find(R"("pb":[2])"), std::string::npos);
    ASSERT_TRUE(gift.CheckPreConditions(db));
    Book(db, gift);
    // The gift is recognised by its id, which the booking has stored with the player.
    EXPECT_FALSE(gift.CheckPreConditions(db));
    EXPECT_EQ(money.Crystals, 305);
    EXPECT_EQ(Items(Item::Scrap), 23);
    EXPECT_EQ(Energy(Day(20000)), 6);
    // The dark matter is reported even though the gift holds none, and the boost gets no event of
    // its own.
    EXPECT_EQ(listener.Heard(), "crystals+ 5, dark matter+ 0, inventory");
}

TEST_F(Rewards, CheatsHaveNoEffect) {
    EXPECT_FALSE(CHEAT_SetCreditsTransaction().CheckPreConditions(db));
    EXPECT_FALSE(CHEAT_SetItemsTransaction().CheckPreConditions(db));
    // Booking passes over the check that just refused the cheat. The credits must stay the same
    // even then, so stored cheats change nothing when they are applied.
    Book(db, CHEAT_SetCreditsTransaction());
    EXPECT_EQ(money.Credits, 5000);
}

}  // namespace
}  // namespace velmora::transaction
