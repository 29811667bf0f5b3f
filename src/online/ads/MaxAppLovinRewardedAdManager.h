#pragma once

// Keeps one advertisement ready for which the player is rewarded, and loads the next as soon as it was shown.

#include <string>
#include <vector>

#include "device/AdMediation.h"
#include "engine/Time.h"

namespace velmora {

class MaxAppLovinRewardedAdManager : public engine::Living {
public:
    void Initialize();
    bool RewardedAdAvailable() const;
    /// Answers whether the reward is earned: with no at once when this can't be shown.
    void ShowRewardedAd(const engine::Callback<bool>& callback);

private:
    void loadAd();
    void ScheduleLoad();
    void callRewardCallbacks(bool rewarded);

    void onRewardedAdLoadedEvent(const std::string& adUnit);
    void onRewardedAdLoadFailedEvent(const std::string& adUnit, int error);
    void onRewardedAdFailedToDisplayEvent(const std::string& adUnit, int error);
    void onRewardedAdReceivedRewardEvent(const std::string& adUnit, const AdReward& reward);
    void onRewardedAdHiddenEvent(const std::string& adUnit);
    void onRewardedAdDisplayedEvent(const std::string& adUnit);
    void onRewardedAdClickedEvent(const std::string& adUnit);

    bool initialized = false;
    engine::DateTime loadStartTimestamp;
    bool loadInProgress = false;
    std::vector<engine::Callback<bool>> rewardCallbacks;
    bool rewardReceived = false;
    bool onDisplay = false;
};

}  // namespace velmora
