#pragma once

// Offers a film about another game of the studio as an advertisement with a reward, before all other
// libraries. Only players who have already watched a few ads get it. Closing the film earns the reward.

#include <functional>

#include "core/logging/LogManager.h"
#include "online/ads/OrvexService.h"
#include "online/ads/RewardedAdsManager.h"

namespace velmora {

/// Shows the film on the screen.
class IOrvexPromoHandler {
public:
    virtual ~IOrvexPromoHandler() = default;
    /// Calls back when it was closed: true when the player tapped it.
    virtual void ShowXPromo(const OrvexService::AdConfiguration& ad, engine::Callback<bool> closed) = 0;
};

class OrvexRewardedAdManager : public Manager<OrvexRewardedAdManager>, public IAdLibrary {
public:
    using GetWatchedAdsDelegate = std::function<int32_t()>;

    static void InitAdLib() { RewardedAdsManager::Instance().RegisterAdLibrary(&Instance()); }

    void SetGetWatchedAdsCountDelegate(GetWatchedAdsDelegate source) {
        getWatchedAdsDelegate = std::move(source);
    }
    void SetPromoHandler(IOrvexPromoHandler* handler) { promoHandler = handler; }

    bool RewardedAdAvailable() const override;
    void ShowRewardedAd(engine::Callback<bool> callback) override;
    int GetPriority() const override { return 1; }

private:
    int32_t getAdsWatched() const { return getWatchedAdsDelegate ? getWatchedAdsDelegate() : 0; }

    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.OrvexRewardedAdManager", false);
    GetWatchedAdsDelegate getWatchedAdsDelegate;
    engine::Ref<IOrvexPromoHandler> promoHandler;
};

}  // namespace velmora
