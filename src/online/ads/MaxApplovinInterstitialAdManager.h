#pragma once

// Keeps one advertisement ready that comes between two parts of the game and brings no reward.

#include <string>
#include <vector>

#include "device/AdMediation.h"
#include "engine/Time.h"

namespace velmora {

class MaxApplovinInterstitialAdManager : public engine::Living {
public:
    void Initialize();
    bool InterstitialAdAvailable() const;
    /// Calls back when it is over, at once when this can't be shown.
    void ShowInterstitialAd(const engine::Callback<>& callback);

private:
    void loadAd();
    void callCallbacks();

    void onInterstitialLoadedEvent(const std::string& adUnit);
    void onInterstitialLoadFailedEvent(const std::string& adUnit, int error);
    void onInterstitialAdFailedToDisplayEvent(const std::string& adUnit, int error);
    void onInterstitialHiddenEvent(const std::string& adUnit);
    void onInterstitialDisplayedEvent(const std::string& adUnit);
    void onInterstitialClickedEvent(const std::string& adUnit);

    bool initialized = false;
    engine::DateTime loadStartTimestamp;
    std::vector<engine::Callback<>> callbacks;
    bool onDisplay = false;
};

}  // namespace velmora
