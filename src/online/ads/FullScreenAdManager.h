#pragma once

// One kind of full-screen advertisement: keeps one loaded, shows it when asked, and loads the next as soon as
// it was shown. If Show is called while an ad is on display, it calls back when that ad ends.

#include <string>
#include <vector>

#include "core/logging/LogManager.h"
#include "device/AdMediation.h"
#include "engine/Instant.h"

namespace velmora {

class FullScreenAdManager : public engine::Living {
public:
    /// Called once the mediation has started.
    void Initialize();

protected:
    /// If the ads bring a reward, players wait for them, so it is counted how often they load or fail to
    /// load.
    FullScreenAdManager(std::string_view className, bool rewards)
        : log(logging::LogManager::Instance().GetLogger(className, true)), rewards(rewards) {}

    bool IsAvailable() const;
    /// Calls back at the ad's end with whether a reward was earned; at once with false when none can be
    /// shown.
    void Show(const engine::Callback<bool>& callback);

    const logging::Logger& log;

private:
    FullScreenAds& Source() const;
    const std::string& AdUnit() const;
    void loadAd();
    void LoadIn(double seconds);
    void callCallbacks(bool rewarded);
    std::string EventText(const char* event, const std::string& details) const;
    void LogEvent(const char* event, const std::string& details) const;
    void LogFailure(const char* event, const std::string& adUnit, int error) const;

    void onLoadedEvent(const std::string& adUnit);
    void onLoadFailedEvent(const std::string& adUnit, int error);
    void onDisplayedEvent(const std::string& adUnit);
    void onFailedToDisplayEvent(const std::string& adUnit, int error);
    void onClickedEvent(const std::string& adUnit) { LogEvent("Clicked", adUnit); }
    void onReceivedRewardEvent(const std::string& adUnit, const AdReward& reward);
    void onHiddenEvent(const std::string& adUnit);

    bool rewards;
    bool initialized = false;
    engine::Instant loadStartTimestamp;
    bool loadInProgress = false;
    std::vector<engine::Callback<bool>> callbacks;
    bool rewardReceived = false;
    bool onDisplay = false;
};

}  // namespace velmora
