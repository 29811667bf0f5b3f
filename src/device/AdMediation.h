#pragma once

// The service that finds advertisements for the game among many networks, loads them before they are needed,
// and shows them above everything else. The game names what it wants by the ids of its ad units. Every answer
// is an event that names the ad unit; it may come late.

#include <string>

#include "engine/Callback.h"

namespace velmora {

struct AdReward {
    std::string Label;
    int32_t Amount = 0;
};

/// Full-screen advertisements. Each can be shown only once; then the next one has to be loaded.
class FullScreenAds {
public:
    virtual ~FullScreenAds() = default;

    /// Raises Loaded or LoadFailed when it is done.
    virtual void Load(const std::string& adUnit) = 0;
    virtual bool IsReady(const std::string& adUnit) const = 0;
    /// Raises Displayed and then Hidden, or only FailedToDisplay.
    virtual void Show(const std::string& adUnit) = 0;

    engine::Event<const std::string&> Loaded, Displayed, Clicked, Hidden;
    engine::Event<const std::string&, int> LoadFailed, FailedToDisplay;  // with the service's error code
    /// Raised before Hidden, if the player watched long enough. Only rewarded advertisements raise it.
    engine::Event<const std::string&, const AdReward&> ReceivedReward;
};

/// A banner at the lower edge of the screen, on black. From time to time it loads the next advertisement.
class BannerAds {
public:
    virtual ~BannerAds() = default;

    virtual void Create(const std::string& adUnit) = 0;
    virtual void Show(const std::string& adUnit) = 0;
    virtual void Hide(const std::string& adUnit) = 0;

    engine::Event<const std::string&> Loaded, Clicked, Expanded, Collapsed;
    engine::Event<const std::string&, int> LoadFailed;
};

class AdMediation {
public:
    virtual ~AdMediation() = default;
    /// None on a device without an advertising service.
    static inline engine::Ref<AdMediation> Current;

    virtual void SetSdkKey(const std::string& key) = 0;
    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetHasUserConsent(bool hasConsent) = 0;
    /// Raises Initialized when it is done.
    virtual void Initialize() = 0;
    virtual void ShowMediationDebugger() = 0;

    virtual FullScreenAds& Rewarded() = 0;
    virtual FullScreenAds& Interstitials() = 0;
    virtual BannerAds& Banners() = 0;

    engine::Event<> Initialized;
};

}  // namespace velmora
