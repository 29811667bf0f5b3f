#pragma once

// The advertisements for which the player is rewarded.

#include "online/ads/FullScreenAdManager.h"

namespace velmora {

class MaxAppLovinRewardedAdManager : public FullScreenAdManager {
public:
    MaxAppLovinRewardedAdManager() : FullScreenAdManager("velmora.MaxAppLovinRewardedAdManager", true) {}

    bool RewardedAdAvailable() const { return IsAvailable(); }
    /// Answers whether the reward is earned: with no at once when this can't be shown.
    void ShowRewardedAd(const engine::Callback<bool>& callback) {
        log.Info("ShowReardedAd()");
        Show(callback);
    }
};

}  // namespace velmora
