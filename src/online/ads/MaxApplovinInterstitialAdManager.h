#pragma once

// The advertisements that come between two parts of the game and bring no reward.

#include "online/ads/FullScreenAdManager.h"

namespace velmora {

class MaxApplovinInterstitialAdManager : public FullScreenAdManager {
public:
    MaxApplovinInterstitialAdManager()
        : FullScreenAdManager("velmora.MaxApplovinInterstitialAdManager", false) {}

    bool InterstitialAdAvailable() const { return IsAvailable(); }
    /// Calls back when the ad is over; at once when none can be shown.
    void ShowInterstitialAd(const engine::Callback<>& callback) {
        log.Info("ShowInterstitialAd()");
        Show(engine::Callback<bool>::Do([callback](bool) { callback(); }));
    }
};

}  // namespace velmora
