/*
 * Keeps a rewarded ad loaded and tells whoever asked for it whether the reward was earned.
 * Initialize subscribes to the mediation's events and requests the first ad; from then on the
 * events drive it. When an ad is hidden the next is requested at once, while a failed load or
 * display leads to a new request after a pause. Callbacks wait in rewardCallbacks until the ad is
 * hidden or can't be displayed.
 */
#include "online/ads/MaxAppLovinRewardedAdManager.h"

#include <utility>

#include "core/tasks/Timer.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "online/ads/MaxApplovinConfigManager.h"
#include "online/ads/RewardedAdsManager.h"

using engine::LogInfo;
using engine::LogWarning;

namespace velmora {

namespace {
// Without this pause a lasting failure, such as a missing connection, would make one request
// follow directly on the other.
constexpr double kSecondsToNextTry = 2;

const std::string& RewardedUnit() { return MaxApplovinConfigManager::Instance().RewardedAdId(); }
}  // namespace

void MaxAppLovinRewardedAdManager::Initialize() {
    LogInfo("Initialize()");
    using Self = MaxAppLovinRewardedAdManager;
    // Current isn't checked here, so Initialize may be called only while there is a mediation.
    // MaxAppLovinManager does so from the mediation's own start event.
    FullScreenAds& ads = AdMediation::Current->Rewarded();
    ads.Clicked.Add<&Self::onRewardedAdClickedEvent>(this);
    ads.Displayed.Add<&Self::onRewardedAdDisplayedEvent>(this);
    ads.FailedToDisplay.Add<&Self::onRewardedAdFailedToDisplayEvent>(this);
    ads.Hidden.Add<&Self::onRewardedAdHiddenEvent>(this);
    ads.LoadFailed.Add<&Self::onRewardedAdLoadFailedEvent>(this);
    ads.Loaded.Add<&Self::onRewardedAdLoadedEvent>(this);
    ads.ReceivedReward.Add<&Self::onRewardedAdReceivedRewardEvent>(this);
    initialized = true;
    // Comes after the subscriptions, so the result of this first load reaches the handlers.
    loadAd();
}

bool MaxAppLovinRewardedAdManager::RewardedAdAvailable() const {
    return initialized && AdMediation::Current && AdMediation::Current->Rewarded().IsReady(RewardedUnit());
}

void MaxAppLovinRewardedAdManager::loadAd() {
    // The timer also calls this, some time after it was set, so the mediation is looked up afresh.
    if (!AdMediation::Current) return;
    LogInfo("loadAd()");
    // Marks one open request; the first loaded or failed event takes the mark away again.
    loadInProgress = true;
    loadStartTimestamp = engine::TheClock().UtcNow();
    AdMediation::Current->Rewarded().Load(RewardedUnit());
}

void MaxAppLovinRewardedAdManager::ScheduleLoad() {
    util::Timer::Instance().ScheduleCallback(
        engine::TimeSpan::FromSeconds(kSecondsToNextTry),
        engine::Callback<>::Of<&MaxAppLovinRewardedAdManager::loadAd>(this));
}

void MaxAppLovinRewardedAdManager::ShowRewardedAd(const engine::Callback<bool>& callback) {
    LogInfo("ShowReardedAd()");
    if (!initialized || !AdMediation::Current) return callback(false);
    rewardReceived = false;
    // Stored before Show, so an event raised within that call already finds it.
    if (callback) rewardCallbacks.push_back(callback);
    AdMediation::Current->Rewarded().Show(RewardedUnit());
}

void MaxAppLovinRewardedAdManager::callRewardCallbacks(bool rewarded) {
    // The list is emptied before the first call. A callback that asks for another ad therefore
    // adds to a fresh list, not to the one being walked through, and nobody is called twice.
    for (const auto& callback : std::exchange(rewardCallbacks, {})) callback(rewarded);
}

void MaxAppLovinRewardedAdManager::onRewardedAdLoadedEvent(const std::string& adUnit) {
    RewardedAdsManager& statistics = RewardedAdsManager::Instance();
    // Counts a request once: a further loaded event without a new loadAd finds the mark gone and
    // leaves the success count alone.
    if (std::exchange(loadInProgress, false)) statistics.MarkRewardedRequestStatus(true);
    // If loadAd ran at 12:00:00 and the event comes at 12:00:03.5, the latency reported is 3.5
    // seconds.
    const engine::TimeSpan latency = engine::TheClock().UtcNow() - loadStartTimestamp;
    statistics.NotifyRewardedLatency(static_cast<float>(latency.Seconds()));
    LogInfo("onRewardedAdLoadedEvent() " + adUnit);
}

void MaxAppLovinRewardedAdManager::onRewardedAdLoadFailedEvent(const std::string& adUnit, int error) {
    RewardedAdsManager& statistics = RewardedAdsManager::Instance();
    if (std::exchange(loadInProgress, false)) statistics.MarkRewardedRequestStatus(false);
    statistics.TrackAdError("Rewarded_Ad_Load_Failed");
    LogWarning("onRewardedAdLoadFailedEvent() " + adUnit + " " + std::to_string(error));
    ScheduleLoad();
}

void MaxAppLovinRewardedAdManager::onRewardedAdFailedToDisplayEvent(const std::string& adUnit, int error) {
    RewardedAdsManager::Instance().TrackAdError("Rewarded_Ad_Display_Failed");
    LogWarning("onRewardedAdFailedToDisplayEvent() " + adUnit + " " + std::to_string(error));
    ScheduleLoad();
    // Whoever waits has turned the sound off. While another one is on display, they all wait for its end.
    if (!onDisplay) callRewardCallbacks(false);
}

void MaxAppLovinRewardedAdManager::onRewardedAdReceivedRewardEvent(const std::string& adUnit,
                                                                   const AdReward& reward) {
    LogInfo("onRewardedAdReceivedRewardEvent() " + adUnit + " " + std::to_string(reward.Amount) + " " +
            reward.Label);
    // Noted for onRewardedAdHiddenEvent, which passes it on; the callbacks aren't called while the
    // ad still covers the game.
    rewardReceived = true;
}

void MaxAppLovinRewardedAdManager::onRewardedAdHiddenEvent(const std::string& adUnit) {
    LogInfo("onRewardedAdHiddenEvent() " + adUnit);
    // Cleared before the callbacks run. If one of them asks for another ad and that can't be
    // displayed, it gets its answer at once instead of waiting for an end that won't come.
    onDisplay = false;
    loadAd();
    // The value is passed as a copy, so a callback that calls ShowRewardedAd, which resets the
    // field, doesn't change what the remaining ones are told.
    callRewardCallbacks(rewardReceived);
}

void MaxAppLovinRewardedAdManager::onRewardedAdDisplayedEvent(const std::string& adUnit) {
    LogInfo("onRewardedAdDisplayedEvent() " + adUnit);
    onDisplay = true;
}

void MaxAppLovinRewardedAdManager::onRewardedAdClickedEvent(const std::string& adUnit) {
    LogInfo("onRewardedAdClickedEvent() " + adUnit);
}

}  // namespace velmora
