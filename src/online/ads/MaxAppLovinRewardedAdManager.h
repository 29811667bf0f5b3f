#pragma once

// The advertisements for which the player is rewarded.

#include "online/ads/FullScreenAdManager.h"

namespace velmora {

class MaxAppLovinRewardedAdManager : public FullScreenAdManager {
public:
    MaxAppLovinRewardedAdManager() : FullScreenAdManager("velmora.MaxAppLovinRewardedAdManager", true) {}

    bool RewardedAdAvailable() const { return IsAvailable(); }
    /// Calls back with whether the reward was earned; at once with false when no ad can be shown.
    void ShowRewardedAd(const engine::Callback<bool>& callback) {
        log.Info("ShowReardedAd()");
        Show(callback);
    }
};

}  // namespace velmora
