/*
 * Keeps an ad without reward loaded and lets the game go on when it is over. Initialize subscribes
 * to the mediation's events and requests the first ad. ShowInterstitialAd stores its callback,
 * which is called when the ad is hidden or can't be displayed. Both of these events also request
 * the next ad, while a failed load is tried again after two seconds.
 */
#include "online/ads/MaxApplovinInterstitialAdManager.h"

#include <utility>

#include "core/tasks/Timer.h"
#include "engine/Log.h"
#include "engine/Platform.h"
#include "online/ads/MaxApplovinConfigManager.h"
#include "online/ads/RewardedAdsManager.h"

using engine::LogInfo;

namespace velmora {

namespace {
const std::string& InterstitialUnit() { return MaxApplovinConfigManager::Instance().InterstitialAdId(); }
}  // namespace

void MaxApplovinInterstitialAdManager::Initialize() {
    LogInfo("Initialize()");
    using Self = MaxApplovinInterstitialAdManager;
    // Needs a mediation, as Current isn't checked here.
    FullScreenAds& ads = AdMediation::Current->Interstitials();
    ads.Loaded.Add<&Self::onInterstitialLoadedEvent>(this);
    ads.LoadFailed.Add<&Self::onInterstitialLoadFailedEvent>(this);
    ads.FailedToDisplay.Add<&Self::onInterstitialAdFailedToDisplayEvent>(this);
    ads.Hidden.Add<&Self::onInterstitialHiddenEvent>(this);
    ads.Clicked.Add<&Self::onInterstitialClickedEvent>(this);
    ads.Displayed.Add<&Self::onInterstitialDisplayedEvent>(this);
    initialized = true;
    // Requested after the handlers are in place, so the outcome isn't missed.
    loadAd();
}

bool MaxApplovinInterstitialAdManager::InterstitialAdAvailable() const {
    return initialized && AdMediation::Current &&
           AdMediation::Current->Interstitials().IsReady(InterstitialUnit());
}

void MaxApplovinInterstitialAdManager::loadAd() {
    if (!AdMediation::Current) return;
    // Start of the latency that onInterstitialLoadedEvent reports: a load from 10:00:00 to
    // 10:00:02 counts as 2 seconds.
    loadStartTimestamp = engine::TheClock().UtcNow();
    AdMediation::Current->Interstitials().Load(InterstitialUnit());
}

void MaxApplovinInterstitialAdManager::ShowInterstitialAd(const engine::Callback<>& callback) {
    LogInfo("ShowInterstitialAd()");
    // The caller waits for this call before it goes on, so it must come even when no ad can be
    // shown.
    if (!initialized || !AdMediation::Current) return callback();
    // Stored before Show, which may raise an event at once.
    if (callback) callbacks.push_back(callback);
    AdMediation::Current->Interstitials().Show(InterstitialUnit());
}

void MaxApplovinInterstitialAdManager::callCallbacks() {
    // Takes the callbacks out of the list first, so one that asks for the next ad while it runs is
    // neither lost nor called in this round.
    for (const auto& callback : std::exchange(callbacks, {})) callback();
}

void MaxApplovinInterstitialAdManager::onInterstitialLoadedEvent(const std::string& adUnit) {
    const engine::TimeSpan latency = engine::TheClock().UtcNow() - loadStartTimestamp;
    RewardedAdsManager::Instance().NotifyInterstitialLatency(static_cast<float>(latency.Seconds()));
    LogInfo("onInterstitialLoadedEvent() " + adUnit);
}

void MaxApplovinInterstitialAdManager::onInterstitialLoadFailedEvent(const std::string& adUnit, int error) {
    LogInfo("onInterstitialLoadFailedEvent() " + adUnit + " " + std::to_string(error));
    // The pause keeps a lasting failure from turning into an unbroken row of requests.
    util::Timer::Instance().ScheduleCallback(
        engine::TimeSpan::FromSeconds(2),
        engine::Callback<>::Of<&MaxApplovinInterstitialAdManager::loadAd>(this));
}

void MaxApplovinInterstitialAdManager::onInterstitialAdFailedToDisplayEvent(const std::string& adUnit,
                                                                            int error) {
    LogInfo("onInterstitialAdFailedToDisplayEvent() " + adUnit + " " + std::to_string(error));
    // No pause is needed here: if this load fails too, onInterstitialLoadFailedEvent waits before
    // the next one.
    loadAd();
    if (!onDisplay) callCallbacks();  // the game goes on without it
}

void MaxApplovinInterstitialAdManager::onInterstitialHiddenEvent(const std::string& adUnit) {
    LogInfo("onInterstitialHiddenEvent() " + adUnit);
    // Must be cleared before the callbacks. One of them may ask for another ad, and if its display
    // fails while this is still true, its callback would be left waiting.
    onDisplay = false;
    loadAd();
    callCallbacks();
}

void MaxApplovinInterstitialAdManager::onInterstitialDisplayedEvent(const std::string& adUnit) {
    LogInfo("onInterstitialDisplayedEvent() " + adUnit);
    // While this is set, a failed display of a second ad leaves its callback in the list, to be
    // called when the current ad is hidden.
    onDisplay = true;
}

void MaxApplovinInterstitialAdManager::onInterstitialClickedEvent(const std::string& adUnit) {
    LogInfo("onInterstitialClickedEvent() " + adUnit);
}

}  // namespace velmora
