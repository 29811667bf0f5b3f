/*
 * Takes advertisements from the start of the ad service to the answer the caller gets, with time
 * passing only through Frame(). The fixture makes its own service the current one, and a test that
 * needs another puts that in its place before Start(). The usual order is Start(), Load(), Watch()
 * and then a tap on the close button, because an advertisement must have arrived before it can be
 * shown. Answers are collected as text, so one comparison checks their number, order and outcome.
 */
#include "core/logging/LogManager.h"
#include "engine/Log.h"
#include "online/ads/MaxAppLovinManager.h"
#include "online/ads/MaxApplovinConfigManager.h"
#include "online/tracking/TrackingHub.h"
#include "screens/Hud.h"
#include "screens/ads/DesktopAds.h"

using engine::Callback;

namespace velmora::ui {
namespace {

// Members are destroyed in reverse order, so sdk, declared first, outlives the hub and both
// managers that work with it.
struct Advertisement : Hud {
    Advertisement() {
        AdMediation::Current = &sdk;
        hub.RewardedAdWatched += Callback<>::Do([this] { ++counted; });
    }
    void Start() {
        ads.SetUserId("ID_1");
        ads.Initialize(Callback<>::Do([this] { ++started; }));
    }
    // Lets enough frames pass for a requested advertisement to arrive. Without this wait Watch()
    // is answered with "no " at once.
    void Load() { Frame(21); }
    // Asks for an advertisement and gives its window two frames to appear, so that the test can
    // tap it. The answer normally comes when the window is closed, not when it opens.
    void Watch() {
        ads.ShowRewardedAd(Callback<bool>::Do([this](bool watched) { answers += watched ? "yes " : "no "; }));
        Frame(2);
    }

    struct Sdk : DesktopAds {
        void SetUserId(const std::string& id) override { users += id + " "; }
        // With isAlive false the request to start is swallowed and nothing reports back, until a
        // test calls Initialized() itself.
        void Initialize() override {
            if (isAlive) DesktopAds::Initialize();
        }
        bool isAlive = true;
        std::string users;
    } sdk;
    TrackingHub hub;
    RewardedAdsManager ads;
    MaxAppLovinManager mediation;
    int started = 0;
    int counted = 0;
    std::string answers;
};

TEST_F(Advertisement, OnlyWhoWatchesToTheEndIsRewarded) {
    Start();
    EXPECT_EQ(started, 0) << "the ad service needs a moment to start";
    Frame(4);
    EXPECT_EQ(started, 1);
    EXPECT_EQ(sdk.users, "ID_1 ID_1 ") << "the user's id is passed before the service starts and after it";
    mediation.Initialize(Callback<>::Do([this] { ++started; }));
    EXPECT_EQ(started, 2) << "once the service runs, the callback comes at once";
    Load();
    Watch();
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no ");
    EXPECT_FALSE(ads.IsRewardedAdAvailable()) << "the next advertisement is still loading";
    // The next advertisement was requested without a call from the test but hasn't arrived, so
    // this one is refused and no window opens.
    Watch();
    EXPECT_EQ(answers, "no no ");
    Load();
    Watch();
    // The film runs to its end in these 42 frames; the first advertisement was closed after only
    // the two of Watch().
    Frame(42);
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no no yes ");
    Load();
    Watch();
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no no yes no ") << "each advertisement must be watched to its own end";
    // Of four requests one was refused, two were closed early and one was watched to the end, and
    // only the last raises the tracking event.
    EXPECT_EQ(counted, 1);
}

/// The templates of both windows stay loaded, but only an open window may take the back key.
TEST_F(Advertisement, ScreensHearTheBackKeyAgainAfterwards) {
    // The list keeps both templates loaded for the whole test, also while no window is open.
    const auto shown = {engine::Assets::Load<engine::Template>("screens/AdBreak"),
                        engine::Assets::Load<engine::Template>("screens/StoreQuestion")};
    ASSERT_EQ(shown.size(), 2u);
    Start();
    Load();
    int heard = 0;
    const auto screen = Callback<>::Do([&] { ++heard; });
    // The screen registers before the advertisement opens, as in the game. Press() returns true
    // whoever takes the key, so heard tells who it was.
    BackKey::RegisterCallback(screen);
    Watch();
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(heard, 0) << "the advertisement takes the back key";
    Tap("AdBreak/Close");
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(heard, 1);
    BackKey::UnregisterCallback(screen);
}

TEST_F(Advertisement, ItsLogGoesToListenersButNotToTheTerminal) {
    std::string heard;
    const auto listener = logging::LogHub::LogEventHandler::Do(
        [&](logging::LogSeverity, const std::string& source, const std::string& text) {
            heard += source + ": " + text + "\n";
        });
    // Listener and recorder must both be in place before Start(), because the Initialize() lines
    // are written from there on.
    logging::LogManager::Instance().RegisterLog(listener);
    const engine::LogRecorder terminal;
    Start();
    Load();
    Watch();
    Tap("AdBreak/Close");
    // The listener writes to a local string, so it must be taken out before the test ends.
    logging::LogManager::Instance().UnregisterLog(listener);
    // The texts are searched for letter by letter, so a changed spelling in the log breaks this
    // test.
    for (const auto& [source, text] : {std::pair("MaxAppLovinManager", "Initialize()"),
                                       {"MaxAppLovinRewardedAdManager", "ShowReardedAd()"},
                                       {"MaxApplovinInterstitialAdManager", "Initialize()"}}) {
        EXPECT_NE(heard.find(std::string(source) + ": " + text), std::string::npos) << heard;
        EXPECT_FALSE(terminal.Has(text)) << text;
    }
}

TEST_F(Advertisement, TheCallerAlwaysGetsAnAnswer) {
    Start();
    Load();
    Watch();
    Find("Advertisement").Destroy();  // with the scene
    Frame();
    EXPECT_EQ(answers, "no ");

    // The caller gets an answer even when no advertisement can be shown.
    const auto answer = Callback<bool>::Do([this](bool watched) { answers += watched ? "yes " : "no "; });
    mediation.ShowRewardedAd(answer);
    EXPECT_EQ(answers, "no no ");
    Load();
    // Two requests meet one advertisement: the second neither opens another window nor is refused,
    // and a single close answers both with "yes ".
    mediation.ShowRewardedAd(answer);
    mediation.ShowRewardedAd(answer);
    Frame(45);
    EXPECT_EQ(answers, "no no ") << "both callers wait until the advertisement is closed";
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no no yes yes ");
    EXPECT_EQ(ads.GetErrors()["Rewarded_Ad_Display_Failed"], 2);
    EXPECT_TRUE(ads.GetErrors().empty()) << "reading the errors clears them";
}

TEST_F(Advertisement, AServiceWithoutAdsIsAskedAgain) {
    struct Network : DesktopFullScreenAds {
        using DesktopFullScreenAds::DesktopFullScreenAds;
        void Load(const std::string& adUnit) override {
            // The first request is served and the second, made for the advertisement after it,
            // finds nothing. Later requests are served again.
            if (++requests == 2) return LoadFailed(adUnit, DesktopAds::kNoFill);
            DesktopFullScreenAds::Load(adUnit);
        }
        int requests = 0;
    };
    struct : Sdk {
        FullScreenAds& Rewarded() override { return network; }
        Network network{true};
    } withGap;
    AdMediation::Current = &withGap;
    Start();
    Load();
    Watch();
    Tap("AdBreak/Close");
    EXPECT_EQ(ads.RewardedRequestsSucceeded(), 1);
    EXPECT_EQ(ads.RewardedRequestsFaild(), 1);
    EXPECT_EQ(ads.GetErrors()["Rewarded_Ad_Load_Failed"], 1);
    EXPECT_FALSE(ads.IsRewardedAdAvailable());
    // The waiting time is doubled, since the manager must first ask again and the new
    // advertisement must then load.
    Load(), Load();
    EXPECT_TRUE(ads.IsRewardedAdAvailable());
    const auto times = ads.GetRewardedAdsLatency();
    // Two advertisements arrived, one before the gap and one after it, and there are two times.
    // Reading hands them over, so none are left afterwards.
    ASSERT_EQ(times.size(), 2u);
    EXPECT_NEAR(times[0].Duration, DesktopAds::kSecondsToLoad, 0.3);
    EXPECT_FALSE(ads.HasRewardedAdsLatency());
}

TEST_F(Advertisement, TheGameDoesntWaitForEverForAService) {
    sdk.isAlive = false;
    Start();
    // After 70 frames the game still waits for the service; by frame 85 it has given up and goes
    // on without it.
    Frame(70);
    EXPECT_EQ(started, 0);
    Frame(15);
    EXPECT_EQ(started, 1);
    // The service reports only now. The callback was already used when the wait ran out, so
    // started must stay at 1.
    sdk.Initialized();
    Load();
    EXPECT_EQ(started, 1);
    EXPECT_TRUE(ads.IsRewardedAdAvailable()) << "a service that starts late still shows advertisements";
}

TEST_F(Advertisement, AdsBetweenPartsOfTheGameKeepTheirDistance) {
    Start();
    Load();
    ads.SetInterstitialCappingTime(engine::TimeSpan::FromSeconds(30));
    EXPECT_FALSE(ads.IsInterstitialAdAvailable()) << "no interstitial in the first 30 seconds";
    // The frames of Load() lie within the 30 seconds, and these 240 lead past them.
    Frame(240);
    EXPECT_TRUE(ads.IsInterstitialAdAvailable());
    int over = 0;
    ads.ShowInterstitialAd(Callback<>::Do([&] { ++over; }));
    Frame(2);
    EXPECT_EQ(over, 0);
    Tap("AdBreak/Close");
    EXPECT_EQ(over, 1);
    // The next interstitial gets its time to load, so that the distance to the last one is what
    // holds it back.
    Load();
    EXPECT_FALSE(ads.IsInterstitialAdAvailable());
}

TEST_F(Advertisement, ABannerShowsAsSoonAsItIsThere) {
    // Keeps the unit on display, or an empty text when hidden. Create() loads nothing, so the test
    // decides with Loaded() when a banner arrives.
    struct Strip : engine::Living, BannerAds {
        void Create(const std::string&) override {}
        void Show(const std::string& unit) override { shown = unit; }
        void Hide(const std::string&) override { shown.clear(); }
        std::string shown;
    };
    struct : Sdk {
        BannerAds& Banners() override { return strip; }
        Strip strip;
    } withBanner;
    AdMediation::Current = &withBanner;
    Start();
    Load();
    ads.ShowBanner();
    withBanner.strip.Loaded("strip");
    EXPECT_EQ(withBanner.strip.shown, "") << "the game's configuration has no ad unit for banners";

    MaxApplovinConfig config;
    config.SDKKey = "key", config.AndroidBannerAdId = "strip";
    const MaxApplovinConfigManager other(config);
    MaxAppLovinManager again;
    // Reset() drops what the first start set up, so the second Start() can work with the
    // configuration that names "strip" for banners.
    ads.Reset();
    Start();
    Load();
    ads.ShowBanner();
    // The wish to show a banner is remembered until one has loaded; after HideBanner() a newly
    // loaded one stays hidden.
    EXPECT_EQ(withBanner.strip.shown, "");
    withBanner.strip.Loaded("strip");
    EXPECT_EQ(withBanner.strip.shown, "strip");
    ads.HideBanner();
    withBanner.strip.Loaded("strip");
    EXPECT_EQ(withBanner.strip.shown, "");
    EXPECT_FALSE(again.RewardedAdAvailable());
}

TEST_F(Advertisement, TheFirstReadyLibraryIsAsked) {
    struct Library : engine::Living, IAdLibrary {
        Library(int priority, bool isReady) : priority(priority), isReady(isReady) {}
        bool RewardedAdAvailable() const override { return isReady; }
        void ShowRewardedAd(Callback<bool> callback) override { ++shown, callback(true); }
        int GetPriority() const override { return priority; }
        int priority;
        bool isReady;
        int shown = 0;
    } late(12, true), first(5, true), empty(1, false);
    // The lowest priority number among the ready libraries wins: 1 isn't ready, so 5 comes before
    // 12. It is registered second, so the order of registration doesn't decide.
    for (Library* each : {&late, &first, &empty}) ads.RegisterAdLibrary(each);
    Watch();
    EXPECT_EQ(first.shown, 1);
    EXPECT_EQ(late.shown + empty.shown, 0);
    // Two libraries are still ready here, so only forgetting them makes the answer false.
    ads.Reset();
    EXPECT_FALSE(ads.IsRewardedAdAvailable());
}

}  // namespace
}  // namespace velmora::ui
