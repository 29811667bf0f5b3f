/*
 * Keeps the callback of the offer that was last started, and nothing ends until the test calls End
 * with true or false.
 */
#pragma once

// An advertisement that the test ends.

#include "online/ads/RewardedAdsManager.h"

namespace velmora {

struct EndedByTest : engine::Living, IAdLibrary {
    bool RewardedAdAvailable() const override { return IsReady; }
    void ShowRewardedAd(engine::Callback<bool> callback) override { End = callback; }
    int GetPriority() const override { return 0; }
    bool IsReady = true;
    engine::Callback<bool> End;
};

}  // namespace velmora
