/*
 * Tests the offers and gifts that depend on time: promotions, the daily raffle, flying chests, the
 * wheel and the record of shop visits. Most tests author configs as JSON, load them through a
 * manager's InitCo, then move a manual clock or the player's sector and look at what the manager
 * offers. What was taken is kept in the player's saved state, which the managers share through the
 * database. Many cases set the clock back, since that must not give anything twice.
 */
#include <cmath>

#include "actions/FreeRewardTransactions.h"
#include "core/config/shop/FlyingChestConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "economy/Economy.h"
#include "rules/DailyRaffleManager.h"
#include "rules/FlyingChestConfigManager.h"
#include "rules/FlyingChestManager.h"
#include "rules/PlayerFacts.h"
#include "rules/PremiumShopConfigManager.h"
#include "rules/PromotionManager.h"
#include "rules/ShopStatistics.h"
#include "rules/WheelOfFortuneManager.h"
#include "support/BlankGame.h"
#include "support/CrashFiles.h"

namespace velmora {
namespace {

using engine::DateTime;
using engine::TimeSpan;

// The base of the fixtures below: a started game with sectors and a clock that moves only when a
// test moves it. The sectors are added before the game starts.
struct Offers : Economy {
    Offers() {
        AddSectors();
        StartGame();
    }
    engine::ManualClock& Clock() { return test.platform.clock; }
    PlayerFacts facts;
};

// ---- promotions ----

struct Promotions : Offers {
    // Configs have to be authored before this call, as InitCo reads them. Initialize then starts
    // the watch that ends promotions as frames run.
    void Load() {
        RunToEnd(promotions.InitCo());
        promotions.Initialize();
    }
    // Joins the ids without a separator in the manager's order, so "ac" means that a and c are
    // active, a first.
    std::string Active() {
        std::string ids;
        for (const auto& state : promotions.ActivePromotions()) ids += state.PromotionId;
        return ids;
    }
    PromotionManager promotions;
    // Declared after the manager because it subscribes to the manager's event, which must exist
    // first and outlive it.
    Counter updates{promotions.PromotionsUpdated};
};

TEST_F(Promotions, TheyLastAsLongAsTheyShould) {
    Author("PromotionConfig", R"("Id": "a", "Duration": 3600, "Condition": "sector >= 5")");
    Load();
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "");
    EXPECT_EQ(updates.Take(), 0);

    Statistics().progress.SetSector(5);
    test.RunFrames();
    EXPECT_EQ(Active(), "") << "promotions start only when they are checked";
    const DateTime start = Clock().UtcNow();
    promotions.CheckActivePromotion();
    // Checking again while the promotion runs neither starts a second one nor raises another
    // update.
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "a");
    EXPECT_EQ(updates.Take(), 1);
    EXPECT_EQ(promotions.GetPromotionState("a")->End, start + TimeSpan::FromHours(1));

    // The end itself still belongs to the promotion: nothing happens at 3600 seconds, and it
    // expires at 3601.
    Clock().SetUtc(start + TimeSpan::FromHours(1));
    promotions.Initialize();  // a second start doesn't watch twice
    test.world.RunFrame(0);
    EXPECT_EQ(updates.Take(), 0);
    Clock().SetUtc(start + TimeSpan::FromSeconds(3601));
    test.world.RunFrame(0);
    EXPECT_EQ(updates.Take(), 1);
    EXPECT_EQ(promotions.GetPromotionCount(), 2)
        << "an expired promotion starts again while its condition holds";
    EXPECT_EQ(promotions.GetPromotionState("a")->Started, Clock().UtcNow());

    Statistics().progress.SetSector(1);
    Clock().Advance(TimeSpan::FromSeconds(3601));
    test.world.RunFrame(0);
    EXPECT_EQ(Active(), "");
    // The expected time is 7202 seconds after the first start, when the frame noticed the end, and
    // not the planned end at 7201.
    EXPECT_EQ(promotions.GetPromotionTime(*promotions.GetById("a")), Clock().UtcNow());
}

// Only "a" has HasStopCondition set, so the same StopCondition has no effect on "endless". At
// sector 5 both conditions of "a" hold and it is still active; at 6 only the stop condition holds,
// and it is gone.
TEST_F(Promotions, TheyStopWhenTheirReasonIsGone) {
    Author("PromotionConfig", R"("Id": "a", "Condition": "sector <= 5", "HasStopCondition": true,
        "StopCondition": "sector >= 5")");
    Author("PromotionConfig",
           R"("Id": "endless", "Condition": "sector <= 5", "StopCondition": "sector >= 5")");
    Load();
    // Written straight into the inventory under an id that no config has, as if its promotion had
    // been removed from the game.
    Inventory().promo.ActivatePromo("forgotten", {}, {});
    for (const auto& [sector, active] : {std::pair(1, "aendless"), {5, "aendless"}, {6, "endless"}}) {
        Statistics().progress.SetSector(sector);
        promotions.CheckActivePromotion();
        EXPECT_EQ(Active(), active) << sector;
    }
    EXPECT_FALSE(promotions.GetPromotionState("forgotten"));
    EXPECT_EQ(Inventory().promo.Active().size(), 2u) << "the record of an unknown promotion is kept";
}

// The conditions name the configs by asset name, which Author numbers from 0 for each type. One
// allows a single run, the other a new run after more than 604800 seconds, which is seven days.
TEST_F(Promotions, AClockSetBackRepeatsNoOffer) {
    Author("PromotionConfig",
           R"("Id": "once", "Duration": 60, "Condition": "promotions(PromotionConfig0) == 0")");
    Author(
        "PromotionConfig",
        R"("Id": "weekly", "Duration": 60, "Condition": "secondsSincePromotion(PromotionConfig1) > 604800")");
    Load();
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "onceweekly");
    const DateTime today = Clock().UtcNow();
    // Both promotions lasted a minute, but their end is noticed only by this check, 30 days later.
    // The week is counted from then, so the weekly one can't start at once.
    Clock().SetUtc(today + TimeSpan::FromDays(30));
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "") << "the weekly promotion has only just ended";
    Clock().SetUtc(today);
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "");
    // One run of each promotion: neither the jump ahead nor the way back has started another.
    EXPECT_EQ(promotions.GetPromotionCount(), 2);
}

TEST_F(Promotions, TheFirstOneDecidesWhatIsSold) {
    for (const char* id : {"crystals", "cheap", "cheaper"})
        Author("PremiumShopItemConfig", std::string("\"Id\": \"") + id + "\"");
    // Builds a promotion that sells another item in place of "crystals". The replacement is an
    // index in the order of authoring: 1 is "cheap" and 2 is "cheaper".
    const auto exchange = [](const char* id, const char* condition, int replacement) {
        return std::string("\"Id\": \"") + id + "\", \"Condition\": \"" + condition +
               R"(", "ExchangedPremiumItems": [ { "Original": "PremiumShopItemConfig0", "Replacement":
               "PremiumShopItemConfig)" +
               std::to_string(replacement) + "\" } ]";
    };
    // "late" is authored before "early" but can start only at sector 5. Once both run, the
    // expected "cheaper" shows that the time of the start counts, not the order of the configs.
    Author("PromotionConfig", exchange("late", "sector >= 5", 1));
    Author("PromotionConfig", exchange("early", "sector >= 1", 2));
    PremiumShopConfigManager items;
    RunToEnd(items.InitCo());
    Load();
    const auto sold = [&] { return promotions.IsExchanged(items.GetPremiumShopItemById("crystals"))->Id; };
    // While no promotion runs, the item is returned as it is.
    EXPECT_EQ(sold(), "crystals");
    promotions.CheckActivePromotion();
    EXPECT_EQ(sold(), "cheaper");
    Statistics().progress.SetSector(5);
    promotions.CheckActivePromotion();
    EXPECT_EQ(sold(), "cheaper") << "the promotion that started first decides";
}

// The conditions of all three hold. "a" and "b" share a group, so the first keeps the second out,
// while "c" has no group and runs beside them.
TEST_F(Promotions, OfAGroupOneRunsAtATime) {
    for (const char* id : {"a", "b"})
        Author("PromotionConfig",
               R"("Group": "CrystalPromo", "Duration": 60, "Condition": "sector <= 5", "Id": ")" +
                   std::string(id) + "\"");
    Author("PromotionConfig", R"("Id": "c", "Condition": "sector <= 5")");
    Load();
    promotions.CheckActivePromotion();
    EXPECT_EQ(Active(), "ac");
}

TEST_F(Promotions, APlayerHasPeaceUntilMidnight) {
    Author("PromotionConfig", R"("Id": "a")");
    Load();
    EXPECT_FALSE(promotions.CanShowPopupToday()) << "there is nothing to show";
    promotions.CheckActivePromotion();
    Clock().SetLocalOffset(TimeSpan::FromHours(5));  // 17:00
    EXPECT_TRUE(promotions.CanShowPopupToday());
    promotions.SetDontShowPopupToday(true);
    EXPECT_FALSE(promotions.CanShowPopupToday());
    promotions.SetDontShowPopupToday(false);
    EXPECT_TRUE(promotions.CanShowPopupToday());
    promotions.SetDontShowPopupToday(true);
    // Local time goes from 17:00 to 23:54, still the same day, and the next step leads to 00:06.
    // In UTC the day doesn't change here, so the offset decides.
    Clock().Advance(TimeSpan::FromHours(6.9));
    EXPECT_FALSE(promotions.CanShowPopupToday());
    Clock().Advance(TimeSpan::FromHours(0.2));
    EXPECT_TRUE(promotions.CanShowPopupToday());
}

// Builds its world by hand instead of using the fixture, because the platform's files must be
// replaced before the database is created. The condition allows one run, so the promotion can't
// start again and hide its end.
TEST(PromotionSafety, AnOfferThatEndsOnAFullDiskEndsWhenThereIsRoom) {
    TestWorld test;
    engine::LogRecorder log;
    test.Author("Promotion.json", R"({ "type": "PromotionConfig", "Id": "a", "Duration": 60,
        "Condition": "promotions(Promotion) == 0" })");
    test.Author(ConfigIndexManager::GetIndexFileForType("PromotionConfig") + ".json",
                R"({ "type": "ConfigAssetIndex", "files": [ "Promotion" ] })");
    CrashFiles files;
    engine::Platform::Current().files = &files;
    {
        // The inner scope destroys the database and the managers while CrashFiles is still in
        // place; the platform gets its own files back only afterwards.
        transaction::TransactionDBManager database;
        PlayerFacts facts;
        PromotionManager promotions;
        StartBlankGame(database);
        RunToEnd(promotions.InitCo());
        promotions.Initialize();
        Counter updates(promotions.PromotionsUpdated);
        promotions.CheckActivePromotion();
        EXPECT_TRUE(promotions.GetPromotionState("a"));

        test.platform.clock.Advance(TimeSpan::FromSeconds(61));
        files.LimitRoom(0);
        const int changes = files.Changes();
        // Drops the update from the start of the promotion, so that the next count covers only the
        // frames on the full disk.
        updates.Take();
        test.RunFrames(100);
        // The end can't be saved, so the promotion stays active and no update is raised. State and
        // event have to change together.
        EXPECT_TRUE(promotions.GetPromotionState("a"));
        EXPECT_EQ(updates.Take(), 0);
        EXPECT_LT(files.Changes() - changes, 5) << "saving the end isn't retried in each frame";

        files.EndLimit();
        // The database has to notice the free room first; the frames after that save the end and
        // raise its one update.
        database.CheckDiskSpace();
        test.RunFrames();
        EXPECT_FALSE(promotions.GetPromotionState("a"));
        EXPECT_EQ(updates.Take(), 1);
    }
    engine::Platform::Current().files = &test.platform.files;
}

// ---- the daily raffle ----

struct Raffle : Offers {
    /// Adds a month of that length. Each day's reward is its number in crystals, plus `more`.
    void AddMonth(int days, int more) {
        // The amounts tell the lists apart: with 28 days and 100 more, the first day gives 101 and
        // the last 128.
        std::string rewards;
        for (int day = 1; day <= days; ++day)
            rewards += (day > 1 ? ", " : "") + std::string(R"({ "Type": "Crystals", "Amount": )") +
                       std::to_string(day + more) + " }";
        Author("DailyRaffleConfig", "\"Rewards\": [ " + rewards + " ]");
    }
    // Returns 0 when no reward was given, which the amounts from AddMonth can't be.
    double Take() {
        const auto taken = raffle.MarkTodaysRewardTaken();
        return taken ? taken->Amount : 0;
    }
    void GoTo(int month, int day, int hour = 12) {
        Clock().SetUtc(DateTime::FromDate(2026, month, day, hour));
    }

    DailyRaffleManager raffle;
};

TEST_F(Raffle, EachDayGivesTheNextReward) {
    // Asked before InitCo, the manager has no list and gives nothing instead of failing.
    EXPECT_EQ(Take(), 0) << "nothing is loaded";
    AddMonth(31, 0);
    AddMonth(28, 100);
    RunToEnd(raffle.InitCo());
    struct Day {
        int month, day;
        double reward;
        int taken;
    };
    // Rewards follow the number of days taken, not the date: on March 5 it's the third reward, as
    // two were taken before. An earlier date gives nothing and leaves the count at 3, and a new
    // month begins again at 1.
    for (const Day& day : std::vector<Day>{{3, 1, 1, 1},
                                           {3, 1, 0, 1},
                                           {3, 2, 2, 2},
                                           {3, 5, 3, 3},
                                           {3, 4, 0, 3},  // the clock was set back
                                           {2, 28, 0, 3},
                                           {4, 1, 1, 1},
                                           {5, 31, 1, 1}}) {
        GoTo(day.month, day.day);
        SCOPED_TRACE(std::to_string(day.month) + "/" + std::to_string(day.day));
        EXPECT_EQ(raffle.IsRewardAvailable(), day.reward > 0);
        EXPECT_EQ(Take(), day.reward);
        EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), day.taken);
    }
    EXPECT_EQ(wallet.Crystals(), 1 + 2 + 3 + 1 + 1);
    // The count is already 0 in a new month, before anything is taken in it.
    GoTo(6, 1);
    EXPECT_EQ(raffle.GetTakenDaysOfThisMonth(), 0);
    Clock().SetUtc(DateTime::FromDate(2027, 2, 1));
    EXPECT_EQ(Take(), 101) << "February has its own list of rewards";
}

TEST_F(Raffle, TheDayIsThePlayersOwn) {
    AddMonth(31, 0);
    RunToEnd(raffle.InitCo());
    Clock().SetLocalOffset(TimeSpan::FromHours(-5));
    // The two times are an hour apart in UTC on the same date, but with an offset of -5 hours they
    // are 23:00 and midnight, so each has its own reward.
    GoTo(3, 11, 4);  // 23:00 on the 10th
    EXPECT_EQ(Take(), 1);
    GoTo(3, 11, 5);
    EXPECT_EQ(Take(), 2);
    for (int day = 12; day <= 31; ++day) GoTo(3, day), Take();
    // More than the 31 rewards of the list. The next time is still the evening of March 31 for the
    // player, whose reward was taken in the loop, so the first attempt gives 0.
    Statistics().dailyRaffle.RewardsTaken = 40;
    GoTo(4, 1, 4);
    EXPECT_EQ(Take(), 0);
    // Without a last day, today counts as not taken, while the count of 40 stays. The reward is
    // then the last of the list, 31.
    Statistics().dailyRaffle.LastDay = {};
    EXPECT_EQ(Take(), 31) << "after the end of the list, its last reward is given again";
}

TEST_F(Raffle, RewardsAreBookedWithoutTheWalletsEvents) {
    Author("DailyRaffleConfig", R"("Rewards": [ { "Type": "Scrap", "Amount": 7.5 }, { "Type": "Crystals",
        "Amount": 5 }, { "Type": "Credits", "Amount": 5 } ])");
    RunToEnd(raffle.InitCo());
    Counter items(wallet.InventoryChanged);
    double crystals = 0;
    wallet.DiamondsIncreased +=
        engine::Callback<double>::Do(&items, [&](double amount) { crystals += amount; });
    EXPECT_EQ(Take(), 7.5);
    // The reward reports its full 7.5, but items are whole, so the wallet holds 7.
    EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::Scrap), 7);
    EXPECT_EQ(items.Take(), 0);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_EQ(Take(), 5);
    EXPECT_EQ(wallet.Crystals(), 5);
    // The crystals are in the wallet, yet neither of its two events was raised. Listeners that
    // rely on them don't hear of raffle rewards.
    EXPECT_EQ(crystals, 0);
    Clock().Advance(TimeSpan::FromDays(1));
    EXPECT_FALSE(raffle.MarkTodaysRewardTaken());
    EXPECT_TRUE(raffle.IsRewardAvailable()) << "a reward in credits is refused, and isn't marked as taken";
}

// ---- chests, wheel, statistics ----

TEST_F(Offers, AChestStaysUntilItIsOpened) {
    const auto add = [&](const char* id, const char* chance, const char* more = "") {
        Author("FlyingChestConfig",
               std::string(R"("Rarity": "Gold", "Type": "Item", "Cooldown": { "DurationType":
            "Hours", "DurationAmount": 24 }, "Id": ")") +
                   id + "\", \"Chance\": " + chance + more);
    };
    test.Author("Event.json", R"({ "type": "EventConfig", "Id": "over" })");
    // Two chests can be drawn. "never" has no chance, and the large chance of "event" would win
    // nearly each draw if its event were running.
    add("rare", "1"), add("usual", "3"), add("never", "0"), add("event", "1000", R"(, "Event": "Event")");
    FlyingChestConfigManager configs;
    FlyingChestManager chests;
    EXPECT_FALSE(chests.CurrentChest());
    RunToEnd(configs.InitCo());

    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) {
        ++drawn[chests.CurrentChest()->Id];
        // Forgets the chosen chest, so that the next call draws again. After the loop no chest is
        // chosen, which the check of the version below relies on.
        Statistics().chests.CurrentChestId = std::nullopt;
    }
    // The chances are 1 and 3, so a quarter of 4000 draws is expected. The usual deviation is
    // about 27, which makes a miss by 100 very unlikely.
    EXPECT_NEAR(drawn["rare"], 1000, 100);
    EXPECT_EQ(drawn["rare"] + drawn["usual"], 4000);

    const uint64_t version = database.LatestLiveTransaction();
    const std::string first = chests.CurrentChest()->Id;
    for (int i = 0; i < 20; ++i) EXPECT_EQ(chests.CurrentChest()->Id, first);
    // The first call draws a chest and saves the choice in one transaction; the twenty after it
    // only read it.
    EXPECT_EQ(database.LatestLiveTransaction(), version + 1);
    EXPECT_TRUE(chests.Open({Currency::Crystals, 5}, true));
    EXPECT_EQ(wallet.Crystals(), 5);
    EXPECT_EQ(chests.LastChest(), Clock().UtcNow());
    EXPECT_NE(chests.CurrentChest()->Id, first) << "the opened chest comes again only after a day";
    const auto energy = [&] {
        return Inventory().energy.GetEnergyCount(EnergyTypes::EventEnergy, Clock().UtcNow());
    };
    const float before = energy();
    EXPECT_TRUE(chests.Open({EnergyTypes::EventEnergy, 20}, true));
    EXPECT_EQ(energy(), before + 20);
    // Both chests that can be drawn have now been opened and are within their 24 hours.
    EXPECT_FALSE(chests.CurrentChest());
    Clock().Advance(-TimeSpan::FromDays(2));
    EXPECT_FALSE(chests.CurrentChest()) << "a clock set back brings none";
    // Two days back and three ahead make exactly 24 hours since the opening, which is not enough
    // yet. One second more is.
    Clock().Advance(TimeSpan::FromDays(3));
    EXPECT_FALSE(chests.CurrentChest());
    Clock().Advance(TimeSpan::FromSeconds(1));
    EXPECT_TRUE(chests.CurrentChest());
}

TEST_F(Offers, AChestPaysForTheNextUpgrades) {
    const FlyingChestManager chests;
    FlyingChestConfig chest;
    chest.CurrencyType = Currency::Credits;
    chest.CreditsUpgradeCount = 3;
    // No prices are authored at this point, and the amount must still be a finite number.
    EXPECT_TRUE(std::isfinite(chests.ContentOf(chest).Amount)) << "after the last level there is no price";

    Author("PlayerShipPropertyConfig",
           R"("Type": "Abilities", "Value": {}, "Cost": { "FormulaType": "Linear", "A": 100, "B": 10 })");
    Author("PermanentBoostConfig",
           R"("Type": "HullInc", "Value": {}, "Cost": { "FormulaType": "Linear", "A": 40 })");
    Load();
    Ship().upgrades.SetLevel(ShipPropertyType::Abilities, 5);
    Inventory().Currencies.Credits = 150;  // pays for one more level already
    // A level costs 100 + 10 * level, so the one after level 5 costs 150, which the credits
    // already cover. The chest pays for the three after that, from levels 6, 7 and 8: 510 in all.
    EXPECT_EQ(chests.ContentOf(chest).Amount, 160 + 170 + 180);
    chest.CurrencyType = Currency::DarkMatter;
    // The only boost costs 40, and a quarter of that is 10.
    EXPECT_EQ(chests.ContentOf(chest).Amount, 10) << "a quarter of the cheapest boost's price";
}

TEST_F(Offers, TheWheelIsFreeOnceADay) {
    WheelOfFortuneManager wheel;
    EXPECT_TRUE(wheel.IsFreeSpinavailable("w"));
    EXPECT_EQ(wheel.GetTimeTillNextFreeSpin("w"), TimeSpan());
    Clock().SetLocalOffset(TimeSpan::FromHours(11.5));  // 23:30
    EXPECT_TRUE(wheel.Spin("w", {Currency::Crystals, 5}, ConsumableItemType::Friend_Token, 1));
    EXPECT_EQ(wallet.Crystals(), 5);
    // The wait ends at the player's midnight, not 24 hours after the spin: from 23:30 that is half
    // an hour.
    EXPECT_EQ(wheel.GetTimeTillNextFreeSpin("w"), TimeSpan::FromMinutes(30));
    EXPECT_TRUE(wheel.IsFreeSpinavailable("another"));
    Clock().Advance(-TimeSpan::FromDays(5));
    EXPECT_FALSE(wheel.IsFreeSpinavailable("w"));
    // Makes up for the five days back and adds 30 minutes, so it's exactly midnight, when the spin
    // is free again.
    Clock().Advance(TimeSpan::FromHours(5 * 24 + 0.5));
    EXPECT_TRUE(wheel.IsFreeSpinavailable("w"));
    EXPECT_TRUE(wheel.Spin("w", {ConsumableItemType::Scrap, 2}, ConsumableItemType::Friend_Token, 1));
    EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::Scrap), 2);
}

/// Everything was taken while the clock was 40 days ahead.
TEST_F(Offers, AfterAClockThatWasAheadGiftsWaitUntilThatDay) {
    Author("DailyRaffleConfig", R"("Rewards": [ { "Type": "Crystals", "Amount": 1 } ])");
    Author("FlyingChestConfig", R"("Rarity": "Gold", "Type": "Item", "Id": "chest", "Chance": 1,
        "Cooldown": { "DurationType": "Hours", "DurationAmount": 1 })");
    DailyRaffleManager raffle;
    FlyingChestConfigManager configs;
    FlyingChestManager chests;
    RunToEnd(raffle.InitCo());
    RunToEnd(configs.InitCo());
    WheelOfFortuneManager wheel;
    // Takes whatever is free now and names it in order. The wheel, the crystals and the chest are
    // booked as plain transactions, and the loops end only because each booking uses up what it
    // took.
    const auto takeAll = [&] {
        std::string taken;
        if (raffle.MarkTodaysRewardTaken()) taken += "raffle ";
        if (wheel.IsFreeSpinavailable("w")) {
            taken += "wheel ";
            // The wheel is booked with local time, as its day ends at local midnight; the crystals
            // get UTC.
            database.ApplyTransaction(transaction::WheelOfFortuneTransaction("w", Clock().LocalNow()));
        }
        for (; wallet.GetFreeGiftAvailableCount() > 0; taken += "crystals ")
            database.ApplyTransaction(
                transaction::FreeCrystalsAdViewedTransaction(Clock().UtcNow(), 10, false));
        for (; chests.CurrentChest(); taken += "chest ")
            database.ApplyTransaction(transaction::OpenChestTransaction_v2());
        return taken;
    };
    const std::string all = "raffle wheel crystals crystals crystals chest ";
    EXPECT_EQ(takeAll(), all);
    Clock().Advance(-TimeSpan::FromDays(40));
    EXPECT_EQ(takeAll(), "");
    // The spin was booked 40 days ahead at noon, and the midnight after it is another 12 hours
    // away.
    EXPECT_EQ(wheel.GetTimeTillNextFreeSpin("w"), TimeSpan::FromHours(40 * 24 + 12)) << "it's noon";
    Clock().Advance(TimeSpan::FromDays(40));
    // Back on the day of the first round, it still counts as used. Gifts return from the next day
    // on, and then once a day.
    EXPECT_EQ(takeAll(), "");
    for (int day = 0; day < 3; ++day) {
        Clock().Advance(TimeSpan::FromDays(1));
        EXPECT_EQ(takeAll(), all);
        EXPECT_EQ(takeAll(), "");
    }
}

TEST(ShopVisit, ShopsWithinShopsBelongTogether) {
    statistics::ShopStatistics visit;
    EXPECT_EQ(visit.OpeningContext(), "unknown");
    visit.OpenContext("HUD");
    visit.OpenContext("BoosterShop");
    visit.MarkPremiumPurchase("pack");
    // The outermost context is the answer, even while a shop inside it is open.
    EXPECT_EQ(visit.OpeningContext(), "HUD");
    visit.CloseContext();
    visit.CloseContext();
    EXPECT_EQ(visit.ContextCount(), 0);
    // Closing the last context keeps the purchase, so it can still be asked for after the visit.
    // Opening a first context again starts a new visit and clears it.
    EXPECT_TRUE(visit.WasPremiumPurchase());
    visit.OpenContext("Promotion");
    EXPECT_FALSE(visit.WasPremiumPurchase() || !visit.Purchases().empty());
    EXPECT_EQ(visit.OpeningContext(), "Promotion");
}

}  // namespace
}  // namespace velmora
