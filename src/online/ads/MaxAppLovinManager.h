#pragma once

// The device's ad mediation, as the game sees it. Starts it, passes it the player's id, and leaves each kind
// of advertisement to a manager of its own.

#include "core/logging/LogManager.h"
#include "core/tasks/CallbackList.h"
#include "online/ads/MaxAppLovinRewardedAdManager.h"
#include "online/ads/MaxApplovinBannerManager.h"
#include "online/ads/MaxApplovinInterstitialAdManager.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora {

class MaxAppLovinManager : public Manager<MaxAppLovinManager>, public IAdLibrary {
public:
    static void InitAdLib(engine::Callback<> ready);
    /// Calls back when the mediation has started; at once where there is none, or when it has already.
    void Initialize(const engine::Callback<>& callback);

    bool RewardedAdAvailable() const override { return rewardedAds.RewardedAdAvailable(); }
    void ShowRewardedAd(engine::Callback<bool> callback) override { rewardedAds.ShowRewardedAd(callback); }
    bool InterstitialAdAvailable() const override { return interstitialAds.InterstitialAdAvailable(); }
    void ShowInterstitialAd(engine::Callback<> callback) override {
        interstitialAds.ShowInterstitialAd(callback);
    }
    bool SupportsBanner() const override;
    void ShowBanner() override { banners.ShowBanner(); }
    void HideBanner() override { banners.HideBanner(); }
    void SetUserId(const std::string& id) override;
    int GetPriority() const override { return 10; }
    /// Waits until the mediation has started.
    void ShowMediationDebugger() override;

private:
    enum class State { None, Initializing, Initialized };

    void OnSDKInitialized();
    static void PassCachedUserId();

    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.MaxAppLovinManager", true);
    State state = State::None;
    util::CallbackList initCallbacks;
    MaxAppLovinRewardedAdManager rewardedAds;
    MaxApplovinInterstitialAdManager interstitialAds;
    MaxApplovinBannerManager banners;
};

}  // namespace velmora
