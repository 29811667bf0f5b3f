/*
 * Runs the cycle of loading and showing for one kind of full-screen ad, rewarded or interstitial,
 * as the field rewards says. Initialize attaches the handlers and starts the first load. After an
 * ad is hidden, or fails to load or to display, the next load follows. Show collects callbacks,
 * which are all answered together when the ad ends or can't be displayed.
 */
#include "online/ads/FullScreenAdManager.h"

#include <utility>

#include "core/tasks/Timer.h"
#include "online/ads/MaxApplovinConfigManager.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora {

namespace {
constexpr double kSecondsToNextTry = 2;
}

void FullScreenAdManager::Initialize() {
    log.Info("Initialize()");
    using Self = FullScreenAdManager;
    // AdMediation::Current must exist by now, because Source dereferences it. The handlers are
    // attached before loadAd, so that they don't miss an event of the first load.
    FullScreenAds& ads = Source();
    ads.Loaded.Add<&Self::onLoadedEvent>(this);
    ads.LoadFailed.Add<&Self::onLoadFailedEvent>(this);
    ads.Displayed.Add<&Self::onDisplayedEvent>(this);
    ads.FailedToDisplay.Add<&Self::onFailedToDisplayEvent>(this);
    ads.Clicked.Add<&Self::onClickedEvent>(this);
    ads.ReceivedReward.Add<&Self::onReceivedRewardEvent>(this);
    ads.Hidden.Add<&Self::onHiddenEvent>(this);
    initialized = true;
    loadAd();
}

FullScreenAds& FullScreenAdManager::Source() const {
    return rewards ? AdMediation::Current->Rewarded() : AdMediation::Current->Interstitials();
}

const std::string& FullScreenAdManager::AdUnit() const {
    const MaxApplovinConfigManager& config = MaxApplovinConfigManager::Instance();
    return rewards ? config.RewardedAdId() : config.InterstitialAdId();
}

bool FullScreenAdManager::IsAvailable() const {
    return initialized && AdMediation::Current && Source().IsReady(AdUnit());
}

// ---- loading ----

void FullScreenAdManager::loadAd() {
    if (!AdMediation::Current) return;
    // Marks a load that was started here. The handlers clear it, so a further event without a new
    // loadAd isn't counted again in the request statistics.
    loadInProgress = true;
    loadStartTimestamp = engine::Instant::Now();
    Source().Load(AdUnit());
}

void FullScreenAdManager::LoadIn(double seconds) {
    util::Timer::Instance().ScheduleCallback(engine::TimeSpan::FromSeconds(seconds),
                                             engine::Callback<>::Of<&FullScreenAdManager::loadAd>(this));
}

void FullScreenAdManager::onLoadedEvent(const std::string& adUnit) {
    LogEvent("Loaded", adUnit);
    const auto seconds = static_cast<float>(loadStartTimestamp.Elapsed().Seconds());
    RewardedAdsManager& statistics = RewardedAdsManager::Instance();
    const bool wasRequested = std::exchange(loadInProgress, false);
    // For interstitials only the latency is recorded; the request status is kept for rewarded ads.
    if (!rewards) return statistics.NotifyInterstitialLatency(seconds);
    if (wasRequested) statistics.MarkRewardedRequestStatus(true);
    statistics.NotifyRewardedLatency(seconds);
}

void FullScreenAdManager::onLoadFailedEvent(const std::string& adUnit, int error) {
    LogFailure("LoadFailed", adUnit, error);
    const bool wasRequested = std::exchange(loadInProgress, false);
    // The pause stays at two seconds however often loading fails.
    LoadIn(kSecondsToNextTry);
    if (!rewards) return;
    if (wasRequested) RewardedAdsManager::Instance().MarkRewardedRequestStatus(false);
    RewardedAdsManager::Instance().TrackAdError("Rewarded_Ad_Load_Failed");
}

// ---- showing ----

void FullScreenAdManager::Show(const engine::Callback<bool>& callback) {
    if (!initialized || !AdMediation::Current) return callback(false);
    // Added before the ad is shown, so that a failure reported from within Show still reaches this
    // caller.
    if (callback) callbacks.push_back(callback);
    Source().Show(AdUnit());
}

void FullScreenAdManager::onDisplayedEvent(const std::string& adUnit) {
    LogEvent("Displayed", adUnit);
    onDisplay = true;
    // Reset for each ad, so that a reward from an earlier one doesn't count.
    rewardReceived = false;
}

void FullScreenAdManager::onFailedToDisplayEvent(const std::string& adUnit, int error) {
    LogFailure(rewards ? "FailedToDisplay" : "AdFailedToDisplay", adUnit, error);
    if (rewards) RewardedAdsManager::Instance().TrackAdError("Rewarded_Ad_Display_Failed");
    // A rewarded ad is loaded again after two seconds, an interstitial at once.
    rewards ? LoadIn(kSecondsToNextTry) : loadAd();
    // The callers have muted the sound and wait for the callback. If another ad is on display, it comes at
    // that ad's end.
    if (!onDisplay) callCallbacks(false);
}

void FullScreenAdManager::onReceivedRewardEvent(const std::string& adUnit, const AdReward& reward) {
    LogEvent("ReceivedReward", adUnit + " " + std::to_string(reward.Amount) + " " + reward.Label);
    rewardReceived = true;
}

void FullScreenAdManager::onHiddenEvent(const std::string& adUnit) {
    LogEvent("Hidden", adUnit);
    // The state is settled and the next load started before the callbacks run, as one of them may
    // call Show again. A reward counts only if its event came before this one.
    onDisplay = false;
    loadAd();
    callCallbacks(rewardReceived);
}

void FullScreenAdManager::callCallbacks(bool rewarded) {
    // The list is emptied first: a callback that calls Show joins the new list and waits for the
    // next ad's result. If Show was called twice for one ad, both callers get the same answer.
    for (const auto& callback : std::exchange(callbacks, {})) callback(rewarded);
}

// ---- the log ----

std::string FullScreenAdManager::EventText(const char* event, const std::string& details) const {
    // For example, "LoadFailed" with unit "u" and error 3 gives "onRewardedAdLoadFailedEvent() u
    // 3" for rewarded ads.
    return (rewards ? "onRewardedAd" : "onInterstitial") + std::string(event) + "Event() " + details;
}

void FullScreenAdManager::LogEvent(const char* event, const std::string& details) const {
    log.Info(EventText(event, details));
}

void FullScreenAdManager::LogFailure(const char* event, const std::string& adUnit, int error) const {
    const std::string text = EventText(event, adUnit + " " + std::to_string(error));
    rewards ? log.Warn(text) : log.Info(text);
}

}  // namespace velmora
