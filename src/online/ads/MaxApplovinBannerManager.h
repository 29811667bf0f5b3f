#pragma once

// The advertising banner at the lower edge of the screen. If ShowBanner is called before it has loaded, it
// appears as soon as it has.

#include <string>

#include "core/logging/LogManager.h"
#include "device/AdMediation.h"

namespace velmora {

class MaxApplovinBannerManager : public engine::Living {
public:
    void Initialize();
    void ShowBanner();
    void HideBanner();

private:
    void onBannerAdLoadedEvent(const std::string& adUnit);
    void onBannerAdLoadFailedEvent(const std::string& adUnit, int error);
    void onBannerAdClickedEvent(const std::string& adUnit);
    void onBannerAdExpandedEvent(const std::string& adUnit);
    void onBannerAdCollapsedEvent(const std::string& adUnit);

    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.MaxApplovinBannerManager", true);
    bool initialized = false;
    bool showBanner = false;
    bool bannerAvailable = false;
};

}  // namespace velmora
