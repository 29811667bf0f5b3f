/*
 * Starts the ad mediation of the device once and then the managers for each kind of ad. InitAdLib
 * registers the library and calls Initialize, which subscribes to the start event and lets callers
 * wait in initCallbacks. OnSDKInitialized starts the managers that have an ad unit and then
 * answers whoever waits. The state field keeps the start from running twice.
 */
#include "online/ads/MaxAppLovinManager.h"

#include "core/config/InitializorFunctionsConfig.h"
#include "core/tasks/Timer.h"
#include "online/ads/MaxApplovinConfigManager.h"

namespace velmora {

REGISTER_INITIALIZER(MaxAppLovinManager, InitAdLib);

void MaxAppLovinManager::InitAdLib(engine::Callback<> ready) {
    RewardedAdsManager::Instance().RegisterAdLibrary(&Instance());
    Instance().Initialize(ready);
}

void MaxAppLovinManager::Initialize(const engine::Callback<>& callback) {
    AdMediation* sdk = AdMediation::Current.Get();
    if (state == State::Initialized || !sdk) return callback();
    // Queued before the next check, so a second caller during the start waits for the same event.
    initCallbacks.AddCallback(callback);
    if (state == State::Initializing) return;
    log.Info("Initialize()");
    state = State::Initializing;
    PassCachedUserId();
    // Subscribed before the start, so the event isn't missed even if it comes within that call.
    sdk->Initialized.Add<&MaxAppLovinManager::OnSDKInitialized>(this);
    sdk->SetSdkKey(MaxApplovinConfigManager::Instance().SDKKey());
    sdk->Initialize();
}

void MaxAppLovinManager::OnSDKInitialized() {
    if (state == State::Initialized) return;
    log.Info("OnSDKInitialized()");
    state = State::Initialized;
    AdMediation::Current->SetHasUserConsent(true);  // without it the game doesn't start
    // Repeated here for an id that was cached while the start was running.
    PassCachedUserId();
    const MaxApplovinConfigManager& config = MaxApplovinConfigManager::Instance();
    if (config.HasRewardedAds()) rewardedAds.Initialize();
    if (config.HasInterstitialAds()) interstitialAds.Initialize();
    if (config.HasBannerAds()) banners.Initialize();
    // Comes last, so the callers find the ad managers already started.
    initCallbacks.CallCallbacks();
}

void MaxAppLovinManager::PassCachedUserId() {
    const RewardedAdsManager& ads = RewardedAdsManager::Instance();
    if (ads.HasCachedUserId()) AdMediation::Current->SetUserId(ads.CachedUserId());
}

bool MaxAppLovinManager::SupportsBanner() const {
    return MaxApplovinConfigManager::Instance().HasBannerAds();
}

void MaxAppLovinManager::SetUserId(const std::string& id) {
    if (AdMediation::Current) AdMediation::Current->SetUserId(id);
}

void MaxAppLovinManager::ShowMediationDebugger() {
    if (!AdMediation::Current) return;
    if (state == State::Initialized) return AdMediation::Current->ShowMediationDebugger();
    // Comes back here on the next frame, until the state is Initialized.
    util::Timer::Instance().OnNextFrame(
        engine::Callback<>::Of<&MaxAppLovinManager::ShowMediationDebugger>(this));
}

}  // namespace velmora
