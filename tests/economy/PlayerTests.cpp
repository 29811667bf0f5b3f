// What the player has, chose and achieved.

#include "actions/InitGameTransactions.h"
#include "actions/Notifications.h"
#include "actions/ResearchTransactions.h"
#include "actions/SectorTransactions.h"
#include "actions/ShopTransactions.h"
#include "core/config/GlobalConfig.h"
#include "core/config/MusicTrackConfig.h"
#include "core/config/events/EventRewardListConfig.h"
#include "core/config/items/EnergyConfig.h"
#include "core/config/items/ItemConfig.h"
#include "core/config/progress/AchievementConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/PremiumShopItemConfig.h"
#include "core/config/shop/PromotionConfig.h"
#include "core/config/shop/ShopBundleConfig.h"
#include "device/AdvertisingId.h"
#include "economy/Economy.h"
#include "engine/EnumNames.h"
#include "gamedb/model/UserData.h"
#include "online/tracking/TrackingIds.h"
#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"
#include "rules/ItemManager.h"
#include "rules/PlayerFacts.h"
#include "rules/SettingsManager.h"

namespace velmora {
namespace {

using engine::Callback;
using engine::TimeSpan;

// Wallet balances are read from the database at any time, while its events come only from live
// transactions. The test therefore sums the announced amounts separately and compares them with
// the balance.
TEST_F(Economy, TheWalletReadsTheDatabaseAndTellsOfLiveChangesOnly) {
    AddSectors();
    StartGame();
    Counter progressed(progress.SectorProgressChanged);
    double gained = 0;
    wallet.CreditsIncreased += Callback<double>::Do(&wallet, [&](double amount) { gained += amount; });
    // The second argument decides whether the transaction raises events. Both kills reach the
    // balance, 40 + 2 = 42, but just the first one reaches the lambda and the progress counter.
    EXPECT_TRUE(database.ApplyTransaction(transaction::KillLevelEnemyTransaction(40, true)));
    EXPECT_TRUE(database.ApplyTransaction(transaction::KillLevelEnemyTransaction(2, false)));
    EXPECT_EQ(gained, 40) << "a transaction without events doesn't announce its credits";
    EXPECT_EQ(progressed.Take(), 1);
    EXPECT_EQ(wallet.Credits(), 42);
    EXPECT_EQ(wallet.GetCurrency(Currency::Credits), 42);
    EXPECT_EQ(wallet.GetCurrency(Currency{3}), 0);
    EXPECT_EQ(wallet.GetItemCount(ConsumableItemType::Supernova_Key), 0);

    for (const Currency currency : {Currency::Credits, Currency::Crystals, Currency::DarkMatter}) {
        // The bundle has a currency but no price set, so the player needs no balance to buy it.
        // Paying must still raise the decrease event of exactly that currency, because listeners
        // depend on the event and not on the amount.
        ShopBundleConfig free;
        free.Currency = currency;
        // Fresh counters in each pass keep the events of one currency from being counted for the
        // next.
        Counter paid(wallet.DecreasedEvent(currency)), delivered(wallet.InventoryChanged);
        EXPECT_TRUE(database.ApplyTransaction(transaction::BuyShopBundleTransaction(free, true)));
        EXPECT_EQ(paid.Take(), 1) << engine::EnumName(currency);
        EXPECT_EQ(delivered.Take(), 1);
    }
}

TEST_F(Economy, AdvertsForCrystalsAreLimitedPerDay) {
    AddSectors();
    EXPECT_EQ(wallet.GetFreeGiftAvailableCount(), 3);
    // The daily window is open at its old end: a view aged exactly 24 hours is already outside it,
    // so all three adverts remain available.
    Statistics().ads.AddFreeCrystalView(test.platform.clock.UtcNow() - TimeSpan::FromHours(24));
    EXPECT_EQ(wallet.GetFreeGiftAvailableCount(), 3)
        << "an advert seen exactly a day ago doesn't count any more";
    // Five views are more than the three allowed. The count must stop at 0 and not become 3 - 5 =
    // -2.
    for (int i = 0; i < 5; ++i) Statistics().ads.AddFreeCrystalView(test.platform.clock.UtcNow());
    EXPECT_EQ(wallet.GetFreeGiftAvailableCount(), 0);
}

// PlayerFacts holds no copies of its own here: one instance is asked before and after each change,
// and its answers must follow the statistics, the inventory, the tutorial keys and the clock.
TEST_F(Economy, ConditionsLearnWhatThePlayerHas) {
    AddSectors();
    StartGame();
    PlayerFacts facts;
    PremiumShopItemConfig item;
    item.Id = "crate";
    // Without an item the question is about purchases in general. As none exists yet, the answer
    // is a very early date instead of an empty value, so callers can compute the time since then
    // without a special case.
    EXPECT_EQ(facts.LastPurchase(nullptr), engine::DateTime::FromDate(1970, 1, 1));
    Statistics().shop.AddPremiumPackage(test.platform.clock.UtcNow(), "crate", "1");
    EXPECT_EQ(facts.PurchaseCount(item), 1);
    EXPECT_EQ(facts.LastPurchase(&item), test.platform.clock.UtcNow());

    PromotionConfig promotion;
    promotion.Id = "sale";
    EXPECT_FALSE(facts.IsPromotionRunning(promotion));
    Inventory().promo.ActivatePromo("sale", test.platform.clock.UtcNow(), {});
    EXPECT_TRUE(facts.IsPromotionRunning(promotion));
    // The promotion was activated at the former time, which now lies a day in the future. A start
    // in the future means not running, so setting the clock back can't prolong a promotion.
    test.platform.clock.Advance(engine::TimeSpan::FromDays(-1));
    EXPECT_FALSE(facts.IsPromotionRunning(promotion)) << "the clock was set back";
    // Counting ignores the clock: the activation stays on record although the promotion isn't
    // running at this moment.
    EXPECT_EQ(facts.PromotionCount(nullptr), 1);

    EXPECT_FALSE(facts.TutorialTime("seen"));
    // A tutorial key can hold values of different types. HasTutorialKey asks just for its
    // presence, while TutorialTime also needs the stored value to be a time and otherwise stays
    // empty.
    tutorial.SetTutorialKey("seen", true);
    EXPECT_TRUE(facts.HasTutorialKey("seen"));
    EXPECT_FALSE(facts.TutorialTime("seen")) << "the key holds a bool, not a time";
    // Setting the key again replaces the bool with a time of five ticks, and the same question now
    // has an answer.
    tutorial.SetTutorialKey("seen", engine::DateTime(5));
    EXPECT_EQ(facts.TutorialTime("seen"), engine::DateTime(5));

    EXPECT_FALSE(facts.AreObjectivesActive());
    Statistics().progress.SetSector(6);
    EXPECT_TRUE(facts.AreObjectivesActive());
    EXPECT_EQ(facts.EnemyCount(), 10);
}

// Three conditions must hold together: the sector is reached, the test group has these adverts,
// and nothing was bought. The test first completes them and then breaks one at a time.
TEST_F(Economy, AdvertsBetweenScenesAreForSomeWhoNeverPaid) {
    InterstitialConfig adverts;
    // The record is read from JSON as the real configuration would be, so the key must be spelled
    // exactly as the reader expects it.
    engine::ReadRecord(adverts, *engine::Json::Parse(R"({ "unlockSektor": 20 })"));
    PlayerFacts facts;
    Statistics().progress.SetHighestSector(20);
    EXPECT_FALSE(adverts.IsUnlocked());
    Statistics().meta.ABGroup = "gameplay_v14_interstitials";
    EXPECT_TRUE(adverts.IsUnlocked());
    // Sector 19 is one short of the 20 required, which shows that 20 itself is the first sector
    // that counts.
    Statistics().progress.SetHighestSector(19);
    EXPECT_FALSE(adverts.IsUnlocked());
    // The sector goes back to 20 first, so that the purchase alone can be the reason for the last
    // refusal.
    Statistics().progress.SetHighestSector(20);
    Statistics().shop.AddPremiumPackage(test.platform.clock.UtcNow(), "crate", "1");
    EXPECT_FALSE(adverts.IsUnlocked());
}

TEST_F(Economy, FragmentsOfACompletePartBecomeTokens) {
    const auto part = std::make_shared<ShipPartConfig>();
    part->Id = "wing";
    // Five fragments complete the first modifier of the part. This number is both the limit for
    // the exchange and the rate at which fragments become tokens.
    part->Modifier.Modifiers[0].NeededFragments = 5;
    EventReward reward;
    // The amounts lie on different sides of multiples of five, so that a wrong rounding shows up
    // in at least one of them.
    for (const double amount : {2, 7, 12}) {
        EventRewardEntry& entry = reward.Rewards.emplace_back();
        entry.Type = EventRewardType::ShipParts;
        entry.ShipPart = part;
        entry.Amount = amount;
    }
    reward.Rewards.emplace_back().Amount = 9;  // money
    // GetRewards is called anew each time, since its result depends on the fragments that the ship
    // has at that moment. The stored reward itself stays as it was authored.
    const auto amounts = [&](EventRewardType type) {
        std::vector<double> found;
        for (const EventRewardEntry& entry : reward.GetRewards(Ship()))
            if (entry.Type == type) found.push_back(entry.Amount);
        return found;
    };
    // With 4 of 5 fragments the part is still incomplete, so the amounts are paid out unchanged,
    // even those that go beyond the one missing fragment.
    Ship().fragments.Set("wing", 4);
    EXPECT_EQ(amounts(EventRewardType::ShipParts), (std::vector<double>{2, 7, 12}));
    Ship().fragments.Set("wing", 5);
    // Each started group of five gives one token: 2 fragments give 1, 7 give 2 and 12 give 3.
    // Rounding down would leave the first reward empty.
    EXPECT_EQ(amounts(EventRewardType::Items), (std::vector<double>{1, 2, 3}));
    // The money entry passes through untouched, so the exchange concerns ship parts alone.
    EXPECT_EQ(amounts(EventRewardType::Currency), std::vector<double>{9});
    EXPECT_EQ(reward.GetRewards(Ship())[0].ItemType, ConsumableItemType::ShipToken_Advanced);
}

// SettingsManager keeps a change in memory until Sync writes it. Readers see the new value at
// once, but the database gets one transaction per closing of the screen and not one per movement
// of a slider.
TEST_F(Economy, SettingsAreStoredWhenTheScreenCloses) {
    StartGame();
    SettingsManager settings;
    EXPECT_FLOAT_EQ(settings.MusicVolume(), 0.7f);
    EXPECT_FALSE(SettingsManager::CapFps());
    EXPECT_EQ(settings.CurrentBackgroundMusicId(), "");
    // The number of the latest live transaction serves as a measure: as long as it stays the same,
    // nothing has been stored.
    const uint64_t before = database.LatestLiveTransaction();
    settings.Sync();
    EXPECT_EQ(database.LatestLiveTransaction(), before) << "without a change nothing is stored";

    settings.SetMusicVolume(0.55f);
    EXPECT_EQ(settings.MusicVolume(), 0.55f);
    // The fallback of -1 can't be a real volume, so it tells a missing entry apart from any stored
    // one.
    const auto stored = [&] { return Inventory().settings.Get("musicVolume", -1.0); };
    EXPECT_EQ(stored(), -1);
    settings.Sync();
    // The comparison is exact on purpose: 0.55f widened to double isn't the double 0.55, so the
    // value must be stored as the float that the player set.
    EXPECT_EQ(stored(), 0.55f);
    EXPECT_EQ(database.LatestLiveTransaction(), before + 1);

    // A restore brings older settings: the player's own choice stands, the others follow.
    Inventory().settings.Set("musicVolume", 0.1);
    // These two settings weren't changed through this manager, so the value in the inventory
    // decides, and the static getters see it without a new manager.
    Inventory().settings.Set("capFps", true);
    Inventory().settings.Set("preventSleepMode", 1);
    EXPECT_EQ(settings.MusicVolume(), 0.55f);
    EXPECT_TRUE(SettingsManager::CapFps());
    EXPECT_FALSE(SettingsManager::PreventSleepMode()) << "a stored number isn't taken for a bool";
}

TEST_F(Economy, ItemsAreFoundByTheirKind) {
    // Two items of the same kind are authored deliberately: a duplicate must not make the lookup
    // fail.
    Author("ItemConfig", R"("Type": "Items", "ItemType": "Scrap")");
    Author("ItemConfig", R"("Type": "Items", "ItemType": "Scrap")");
    Author("ItemConfig", R"("Type": "Currency", "Currency": "Crystals")");
    Author("ItemConfig", R"("Type": "ShipParts")");
    Author("EnergyConfig",
           R"("Type": "DailyEnergy", "Maximum": 5, "IsRegenerating": true, "RegenerationTime": 600)");
    ItemManager items;
    // Loading runs twice because the configuration can be loaded again in a running game. The
    // second pass must leave the lookups in working order.
    for (int i = 0; i < 2; ++i) RunToEnd(items.InitCo());
    EXPECT_TRUE(items.GetConfigByType(ConsumableItemType::Scrap));
    EXPECT_FALSE(items.GetConfigByType(ConsumableItemType::RepairKit));
    EXPECT_TRUE(items.GetConfigByType(Currency::Crystals));
    EXPECT_FALSE(items.GetConfigByType(Currency::Credits));
    EXPECT_TRUE(items.ShipPartConfig());
    // An ASSERT ends the test here if the energy isn't found, since the calculation below needs
    // its maximum and its regeneration time.
    ASSERT_TRUE(items.GetConfigByType(EnergyTypes::DailyEnergy));
    const auto now = test.platform.clock.UtcNow();
    // Taking 5 from a maximum of 5 leaves nothing. Ten minutes are 600 seconds, one
    // RegenerationTime, so exactly one unit has come back.
    Inventory().energy.ReduceEnergy(EnergyTypes::DailyEnergy, 5, now);
    EXPECT_FLOAT_EQ(
        Inventory().energy.GetEnergyCount(EnergyTypes::DailyEnergy, now + TimeSpan::FromMinutes(10)), 1);
}

// Adds the two achievement managers to the economy. A test authors its achievements first and then
// runs configs.InitCo, because until then the managers find none.
struct AchievementTest : Economy {
    /// Ten ranks at 10, 20 ... 100.
    void AddAchievement(const std::string& type, int order, const std::string& id) {
        std::string fields =
            "\"Id\": \"" + id + "\", \"Type\": \"" + type + "\", \"SortOrder\": " + std::to_string(order);
        // The names are the keys of the configuration and stand in the order of the ranks. Their
        // spelling must match what the config reads, or the rank gets no values.
        const char* names[] = {"Bronce1", "Bronce2", "Bronce3", "Silver1", "Silver2",
                               "Silver3", "Gold1",   "Gold2",   "Gold3",   "GoldUtlimate"};
        // Index i gives the threshold 10 * (i + 1), so Silver1 at index 3 is reached at 40. The
        // two crystal amounts differ so that a test can tell which one was paid.
        for (int i = 0; i < 10; ++i)
            fields += std::string(", \"") + names[i] + "\": { \"Value\": " + std::to_string(10 * (i + 1)) +
                      ", \"Crystals\": 1, \"Crystals_v2\": 2 }";
        Author("AchievementConfig", fields);
    }
    AchievementConfigManager configs;
    AchievementManager achievements;
};

// A rank is unlocked by the statistics, then seen, then taken. HasUnlocked offers the lowest rank
// that is neither seen nor taken, while HasUntakenAchievements looks at the taken ones alone.
TEST_F(AchievementTest, RanksAreAnnouncedOneByOne) {
    using enum AchievementRank;
    constexpr auto Bosses_Killed = AchievementType::Bosses_Killed,
                   Enemies_Killed = AchievementType::Enemies_Killed;
    AddAchievement("Bosses_Killed", 2, "bosses");
    AddAchievement("Enemies_Killed", 1, "enemies");
    // This second achievement for killed enemies is authored later but sorts first. It separates
    // the lookup by type, which follows the loading order, from the list, which follows SortOrder.
    AddAchievement("Enemies_Killed", 0, "double");
    AddAchievement("Upgrade_Hull", 3, "hull");
    EXPECT_EQ(achievements.HasUnlocked(), AchievementType::None) << "nothing is loaded yet";
    RunToEnd(configs.InitCo());
    EXPECT_EQ(configs.GetByType(Enemies_Killed)->Id, "enemies")
        << "of two achievements of one type the first one loaded counts";
    EXPECT_EQ(configs.Achievements().front()->Id, "double") << "the list is sorted by SortOrder";

    Statistics().kills.boss = 9;
    EXPECT_EQ(achievements.GetRank(Bosses_Killed), AchievementRank::None);
    EXPECT_FALSE(achievements.HasUntakenAchievements());
    // 45 kills pass the thresholds 10, 20, 30 and 40 but not 50, so four ranks are unlocked at
    // once and Silver1 is the highest.
    Statistics().kills.boss = 45;
    EXPECT_EQ(achievements.GetRank(Bosses_Killed), Silver1);
    EXPECT_EQ(achievements.HasUnlocked(), Bosses_Killed);
    // Although Silver1 is reached, the announcement starts at the lowest rank, so the player sees
    // each one in turn.
    EXPECT_EQ(achievements.HasUnlocked(Bosses_Killed), Bronce1);
    auto& ranks = Statistics().achievements;
    // With three ranks seen, the fourth is next, which is Silver1.
    ranks.SetSeenRank("bosses", 3);
    EXPECT_EQ(achievements.HasUnlocked(Bosses_Killed), Silver1);
    // The seen rank is still 3 here. Taking all four ranks is enough to silence the announcement,
    // so a taken rank isn't shown afterwards.
    for (int i = 0; i < 4; ++i) ranks.IncTakenRank("bosses");
    EXPECT_EQ(achievements.HasUnlocked(Bosses_Killed), AchievementRank::None);
    EXPECT_FALSE(achievements.HasUntakenAchievements()) << "all four unlocked ranks are taken";
    // Level 45 would unlock four ranks of the hull's achievement if it took part.
    Ship().upgrades.SetLevel(ShipPropertyType::Hull, 45);
    EXPECT_FALSE(achievements.HasUntakenAchievements())
        << "the hull's achievement isn't listed for this player";
    // 1000 is far beyond the last threshold of 100, so the rank must stop at the tenth. Four ranks
    // are taken, which leaves six to collect.
    Statistics().kills.boss = 1000;
    EXPECT_TRUE(achievements.HasUntakenAchievements());
    // Ten is the highest rank there is. Looking for the next one must end with None and not run
    // past the last entry.
    ranks.SetSeenRank("bosses", 10);
    EXPECT_EQ(achievements.HasUnlocked(Bosses_Killed), AchievementRank::None)
        << "after the last rank there is none to announce";
}

TEST_F(AchievementTest, PlayersOfTheFirstVersionsHaveTheirOwnRewards) {
    AddAchievement("Bosses_Killed", 0, "bosses");
    RunToEnd(configs.InitCo());
    // Both fields are set on each call, so no case depends on the one before. Gold1 pays 1 crystal
    // by the first amount and 2 by Crystals_v2.
    const auto reward = [&](const char* version, const char* group) {
        Statistics().meta.InstallVersion = version;
        Statistics().meta.ABGroup = group;
        return configs.GetByType(AchievementType::Bosses_Killed)->GetReward(AchievementRank::Gold1);
    };
    EXPECT_EQ(reward("1.4.5", ""), 1);
    // The test group overrides the early install version and brings the second amount.
    EXPECT_EQ(reward("1.4.5", "eco_v2_test"), 2);
    // Versions have to be compared number by number: as text, 1.10.0 would sort before 1.4.5 and
    // wrongly get the first amount.
    EXPECT_EQ(reward("1.10.0", ""), 2);
    EXPECT_EQ(reward("", ""), 1);
}

TEST_F(Economy, PlayersWithoutANameGoByTheirAccount) {
    EXPECT_EQ(context.PlayerName(), "Player-N/A");
    // The database gives out its user as const, so the test writes the name past that instead of
    // running a transaction.
    const_cast<transaction::db::UserData&>(database.User()).UserName = "5e1f00c3f2a90bc";
    // The last eight characters, 3f2a90bc, are put in capitals and split into two groups of four.
    // The rest of the account name isn't shown.
    EXPECT_EQ(context.PlayerName(), "Player-3F2A-90BC");
    // A name that the player has set takes precedence over the account.
    Statistics().meta.Name = "Ada";
    EXPECT_EQ(context.PlayerName(), "Ada");
}

TEST_F(Economy, FinishedResearchStrengthensTheShipAtOnce) {
    StartGame();
    // The counter is attached after StartGame, so updates during the start don't count.
    Counter updated(boosts.BoostsUpdated);
    const engine::DateTime now = test.platform.clock.UtcNow();
    // The research began an hour ago and lasts 3600 seconds, so it ends exactly now. That moment
    // already counts as finished.
    Statistics().timers.SetTime("OffenseResearch", "laser", now - TimeSpan::FromHours(1), 3600);
    EXPECT_TRUE(
        database.ApplyTransaction(transaction::ClaimResearchTransaction("OffenseResearch", "laser", now)));
    EXPECT_EQ(updated.Take(), 1);
}

// Running research is stored by category and id, while the configuration decides which pairs still
// exist. When the two disagree after loading, the timer must go, or the category would stay
// occupied by research that nobody can finish.
TEST_F(Economy, ResearchThatAnUpdateRemovesOrMovesFreesItsField) {
    StartGame();
    Author("TechtreeEntryConfig", R"("Id": "hull", "Category": "DefenseResearch", "Levels": [ {} ])");
    const engine::DateTime now = test.platform.clock.UtcNow();
    // The same id runs in two categories: here in the wrong one, as if the entry had moved, and
    // below in the one that the configuration names.
    Statistics().timers.SetTime("OffenseResearch", "hull", now, 3600);
    // No entry with this id is authored, which stands for research that was removed altogether.
    Statistics().timers.SetTime("LeadershipResearch", "gone", now, 3600);
    Statistics().timers.SetTime("DefenseResearch", "hull", now, 3600);
    RunToEnd(techtree.InitCo());
    EXPECT_FALSE(techtree.IsResearching(ResearchCategory::OffenseResearch, Statistics()));
    EXPECT_FALSE(techtree.IsResearching(ResearchCategory::LeadershipResearch, Statistics()));
    EXPECT_TRUE(techtree.IsResearching(ResearchCategory::DefenseResearch, Statistics()))
        << "research in its own field goes on";
    // The level is exactly 1: the misplaced timer grants it, and the research that goes on in its
    // own field adds nothing yet.
    EXPECT_EQ(Ship().techtree.GetLevel("hull"), 1)
        << "the moved research was paid for, so its level is granted";
}

// A device that answers when the test wants it to. It collects the requests, so the time between
// question and answer can be examined.
struct Phone : engine::Living, AdvertisingId {
    void Request(Answer answer) override { requests.push_back(answer); }
    std::vector<Answer> requests;
};

TEST_F(Economy, RequestsForTheAdvertisingIdShareOneAnswer) {
    AdvertiserIdManager ids;
    Phone phone;
    AdvertisingId::Current = &phone;
    int answers = 0;
    const auto count = Callback<>::Do([&] { ++answers; });
    // Reading the unknown id is itself enough to send the first request to the device.
    EXPECT_EQ(ids.AdvertiserId(), "") << "the id is unknown until the device answers";
    ASSERT_EQ(phone.requests.size(), 1u);
    // Both callbacks join the request that is already on its way, so the device isn't asked again.
    ids.RetrieveId(count);
    ids.RetrieveId(count);
    ASSERT_EQ(phone.requests.size(), 1u);
    // One answer from the device serves both waiting callbacks and fills in the id and the
    // tracking permission.
    phone.requests[0]("secret-id", true, "");
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(ids.AdvertiserId(), "secret-id");
    EXPECT_TRUE(ids.TrackingEnabled());
    // The id identifies a device, so it must not appear in the log.
    EXPECT_FALSE(log.Has("secret-id"));
}

// Attribution can arrive at three stages: before the database is ready, before the game has begun
// and afterwards. Nothing may be stored in the first two, since the InitGame transaction has to
// come first.
TEST_F(Economy, TheInstallationsOriginWaitsForTheGameToBegin) {
    AttributionManager attribution;
    attribution.LogAttribution("store", "a");
    RunToEnd(database.Initialize());
    attribution.LogAttribution("store", "b");
    // The database is initialized by now but holds no game, so neither call has led to a live
    // transaction.
    EXPECT_EQ(database.LatestLiveTransaction(), 0u);
    EXPECT_TRUE(database.ApplyTransaction(
        transaction::InitGameTransaction_v4(1, "", "Linux", "", test.platform.clock.UtcNow())));
    attribution.LogAttribution("store", "c");
    EXPECT_EQ(database.LatestLiveTransaction(), 4u);
}

TEST_F(Economy, EachDayThatAPlayerStaysIsReportedOnce) {
    StartGame();
    RetentionTrackingManager retention;
    std::string days;
    // Each reported day is appended as a digit, so the text shows order, gaps and repetitions at
    // once.
    retention.DayReached += Callback<int>::Do(&retention, [&](int day) { days += std::to_string(day); });
    retention.OnSessionStart();
    EXPECT_EQ(days, "") << "without an install time no day is reported";
    Statistics().meta.SetInstallTimestamp(util::DateTimeUtil::ToUnixtime(test.platform.clock.UtcNow()));
    // 73 hours are three full days and one hour. All of days 1, 2 and 3 are reported at the first
    // session start, even though the player wasn't there on each of them.
    test.platform.clock.Advance(TimeSpan::FromHours(3 * 24 + 1));
    // The second session start on the same day must add nothing.
    for (int i = 0; i < 2; ++i) retention.OnSessionStart();
    EXPECT_EQ(days, "123");
    // 33 days have now passed, but the reports go on from day 4 and end with day 7.
    test.platform.clock.Advance(TimeSpan::FromDays(30));
    retention.OnSessionStart();
    EXPECT_EQ(days, "1234567");
}

}  // namespace
}  // namespace velmora
