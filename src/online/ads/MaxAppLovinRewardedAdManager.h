#pragma once

// The advertisements for which the player is rewarded.

#include "engine/Log.h"
#include "online/ads/FullScreenAdManager.h"

namespace velmora {

class MaxAppLovinRewardedAdManager : public FullScreenAdManager {
public:
    MaxAppLovinRewardedAdManager() : FullScreenAdManager(true) {}

    bool RewardedAdAvailable() const { return IsAvailable(); }
    /// Answers whether the reward is earned: with no at once when this can't be shown.
    void ShowRewardedAd(const engine::Callback<bool>& callback) {
        engine::LogInfo("ShowReardedAd()");
        Show(callback);
    }
};

}  // namespace velmora
