#pragma once

// One kind of advertisement that takes the whole screen: keeps one loaded, shows it when asked, and loads the
// next as soon as it was shown. Who asks while one is on display waits for the same end.

#include <string>
#include <vector>

#include "core/logging/LogManager.h"
#include "device/AdMediation.h"
#include "engine/Instant.h"

namespace velmora {

class FullScreenAdManager : public engine::Living {
public:
    /// Once the mediation has started.
    void Initialize();

protected:
    /// Players wait for those that bring a reward, so it is counted how well they load.
    FullScreenAdManager(std::string_view className, bool rewards)
        : log(logging::LogManager::Instance().GetLogger(className, true)), rewards(rewards) {}

    bool IsAvailable() const;
    /// Answers at the end whether a reward was earned: with no at once when none can be shown.
    void Show(const engine::Callback<bool>& callback);

    const logging::Logger& log;

private:
    FullScreenAds& Source() const;
    const std::string& AdUnit() const;
    void loadAd();
    void LoadIn(double seconds);
    void LoadAfterForgotten();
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
