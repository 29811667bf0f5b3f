/*
 * Feeds a TrackingHub with ads, sessions and purchases and records the events it passes on. The
 * listeners turn events, retention days and, where a test adds it, purchases into text, which
 * TakeHeard returns and clears, so that a check sees what came since the last one. Counts are kept
 * by a TrackingHubDataManager, and a second manager made within a test stands for the next start,
 * as it reads what was saved.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "actions/Notifications.h"
#include "core/config/InitializorFunctionsConfig.h"
#include "gamedb/HashedFileUtil.h"
#include "online/tracking/TrackingHub.h"
#include "online/tracking/TrackingHubData.h"
#include "support/TestWorld.h"

namespace {

using namespace velmora;
using engine::TimeSpan;
using testing::ElementsAre;
using testing::IsEmpty;

// Both functions are registered under the names that the configuration lists. StartAds fails the
// test when it is called.
struct TestTracker {
    static inline int started = 0;
    static void Start() { ++started; }
    static void StartAds(engine::Callback<>) { ADD_FAILURE() << "tracking must not start the ad libraries"; }
};
REGISTER_INITIALIZER(TestTracker, Start);
REGISTER_INITIALIZER(TestTracker, StartAds);

class TrackingHubTest : public testing::Test {
protected:
    TrackingHubTest() {
        hub.UAEvent += engine::Callback<std::string>::Do([this](const std::string& name) { Hear(name); });
        hub.Retention += engine::Callback<int>::Do([this](int day) { Hear(std::to_string(day)); });
    }
    void Hear(const std::string& what) { heard.push_back(what); }
    std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }
    void InstalledAgo(double days) {
        hub.SetInstallTimeGetter(
            [at = engine::TheClock().UtcNow() - TimeSpan::FromDays(days)] { return at; });
    }
    void Watch(int ads) {
        for (int i = 0; i < ads; ++i) hub.TrackRewardedAdWatched();
    }

    TestWorld test;
    TrackingHubDataManager data;
    TrackingHub hub;
    std::vector<std::string> heard;
};

TEST_F(TrackingHubTest, StartsTheListedLibraries) {
    hub.Initialize();  // nothing is listed
    test.Author("NimbraTrackingConfig.json", R"({ "type": "InitializorFunctionsConfig", "functions": [
        { "className": "TestTracker", "functionName": "StartAds" },
        { "className": "NotInstalled", "functionName": "Start" },
        { "className": "TestTracker", "functionName": "Start" }
    ] })");
    // NotInstalled isn't registered, yet the entry behind it is still started; StartAds is listed
    // first and must be left out.
    hub.Initialize();
    EXPECT_EQ(TestTracker::started, 1);
}

TEST_F(TrackingHubTest, CountsOutliveTheProcess) {
    hub.TrackAdImpression();
    hub.TrackAdImpression();
    hub.TrackUAEvent("sector_completed_50");
    EXPECT_THAT(TakeHeard(), ElementsAre("sector_completed_50"));
    // Two fields of 4 bytes come first. Each count then takes 1 byte, 4 bytes, its name and 4
    // more: 12 letters for AdImpression, 19 for the sector event, 57 bytes in all.
    EXPECT_EQ(HashedFileUtil::LoadSecure("TrackingHubData")->size(),
              4u + 4 + (1 + 4 + 12 + 4) + (1 + 4 + 19 + 4));

    TrackingHubDataManager nextStart;
    EXPECT_EQ(nextStart.GetCustomEventCount("AdImpression"), 2);
    EXPECT_EQ(nextStart.GetCustomEventCount("sector_completed_50"), 1);
    EXPECT_EQ(nextStart.GetCustomEventCount("InterstitialImpression"), 0);
    EXPECT_THAT(nextStart.GetEventCounts(2), ElementsAre("AdImpression"));
}

TEST_F(TrackingHubTest, CountsOfAnotherVersionAreNotRead) {
    // The two begin with different numbers, and the second breaks off after 9 bytes. Neither may
    // leave a count behind: one event added afterwards gives 1.
    const engine::Bytes strange[] = {{2, 0, 0, 0, 0, 0, 0, 0}, {1, 0, 0, 0, 9, 0, 0, 0, 1}};
    for (const engine::Bytes& bytes : strange) {
        HashedFileUtil::SaveSecure("TrackingHubData", bytes);
        TrackingHubDataManager nextStart;
        nextStart.AddCustomEvent("AdImpression");
        EXPECT_EQ(nextStart.GetCustomEventCount("AdImpression"), 1);
    }
}

TEST_F(TrackingHubTest, EveryFifthAdInTheFirstDaysIsAnEventOfItsOwn) {
    Watch(5);
    EXPECT_THAT(TakeHeard(), IsEmpty()) << "no such event without a known time of installation";
    // The five ads before count too, so the total reaches 10 here. Half a day lies in both
    // windows, a day and a half just in the longer one, and 2.5 days in neither.
    InstalledAgo(0.5);
    Watch(5);
    EXPECT_THAT(TakeHeard(), ElementsAre("RewardedAdsWatched_10_24h", "RewardedAdsWatched_10_48h"));
    InstalledAgo(1.5);
    Watch(5);
    EXPECT_THAT(TakeHeard(), ElementsAre("RewardedAdsWatched_15_48h"));
    InstalledAgo(2.5);
    Watch(5);
    EXPECT_THAT(TakeHeard(), IsEmpty());
}

TEST_F(TrackingHubTest, ReportsEachOfTheFirstSevenDaysOnce) {
    hub.OnSessionStart();
    EXPECT_THAT(TakeHeard(), IsEmpty());
    // 2.9 days are two whole days. At 10 days the remaining ones are made up for, up to the
    // seventh.
    InstalledAgo(2.9);
    hub.OnSessionStart();
    EXPECT_THAT(TakeHeard(), ElementsAre("1", "2"));
    InstalledAgo(10);
    hub.OnSessionStart();
    EXPECT_THAT(TakeHeard(), ElementsAre("3", "4", "5", "6", "7"));
    hub.OnSessionStart();
    EXPECT_THAT(TakeHeard(), IsEmpty());
}

TEST_F(TrackingHubTest, BookedPurchasesReachTheLibraries) {
    hub.Purchase += engine::Callback<float, std::string>::Do(
        [&](float price, const std::string& currency) { Hear(currency + std::to_string(price)); });
    Notify().PurchaseBooked(4.5f, "EUR");
    EXPECT_THAT(TakeHeard(), ElementsAre("EUR4.500000"));
}

TEST_F(TrackingHubTest, TheFirstIdOfEachLibraryCounts) {
    using Id = std::pair<std::string, std::string>;
    // An entry without a name or without an id is passed over, so A gets 1 from its second entry;
    // the later 3 doesn't replace it.
    for (const Id& id : {Id("A", ""), Id("", "7"), Id("A", "1"), Id("B", "2"), Id("A", "3")})
        hub.AddGetTrackingIdDelegate([id] { return id; });
    EXPECT_THAT(hub.GetTrackingIds(), ElementsAre(Id("A", "1"), Id("B", "2")));
}

}  // namespace
