#include "online/TrackingHub.h"
#include "screens/AdBreak.h"
#include "screens/AdButton.h"
#include "screens/Hud.h"

using engine::Callback;

namespace velmora::ui {
namespace {

struct Advertisement : Hud {
    Advertisement() {
        ads.Initialize(Callback<>::Do([this] { isReady = true; }));
        hub.RewardedAdWatched += Callback<>::Do([this] { ++counted; });
    }
    void Watch() {
        ads.ShowRewardedAd(Callback<bool>::Do([this](bool watched) { answers += watched ? "yes " : "no "; }));
        Frame(2);
    }

    TrackingHub hub;
    RewardedAdsManager ads;
    bool isReady = false;
    int counted = 0;
    std::string answers;
};

TEST_F(Advertisement, OnlyWhoWatchesToTheEndIsRewarded) {
    EXPECT_TRUE(isReady);
    Watch();
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no ");
    EXPECT_FALSE(ads.IsRewardedAdAvailable()) << "the next one loads";
    Watch();
    EXPECT_EQ(answers, "no no ");
    Frame(160);
    Watch();
    Frame(42);
    Tap("AdBreak/Close");
    EXPECT_EQ(answers, "no no yes ");
    EXPECT_EQ(counted, 1);
}

/// The template of each stays loaded.
TEST_F(Advertisement, ScreensHearTheBackKeyAgainAfterwards) {
    const auto shown = {engine::Assets::Load<engine::Template>("screens/AdBreak"),
                        engine::Assets::Load<engine::Template>("screens/StoreQuestion")};
    ASSERT_EQ(shown.size(), 2u);
    int heard = 0;
    const auto screen = Callback<>::Do([&] { ++heard; });
    BackKey::RegisterCallback(screen);
    Watch();
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(heard, 0) << "it is the advertisement's";
    Tap("AdBreak/Close");
    EXPECT_TRUE(BackKey::Press());
    EXPECT_EQ(heard, 1);
    BackKey::UnregisterCallback(screen);
}

TEST_F(Advertisement, ALeftSceneIsAnAnswer) {
    Watch();
    Find("Advertisement").Destroy();
    Frame();
    EXPECT_EQ(answers, "no ");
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
    for (Library* each : {&late, &first, &empty}) ads.RegisterAdLibrary(each);
    Watch();
    EXPECT_EQ(first.shown, 1);
    EXPECT_EQ(late.shown + empty.shown, 0);
    ads.Reset();
    EXPECT_FALSE(ads.IsRewardedAdAvailable());
}

}  // namespace
}  // namespace velmora::ui
