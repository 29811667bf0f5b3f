/*
 * Shows the film that OrvexService holds ready, through the registered promo handler, and reports
 * to the service how it was seen and closed.
 */
#include "online/ads/OrvexRewardedAdManager.h"

namespace velmora {

using EventType = OrvexService::EventType;

namespace {
constexpr int32_t kAdsWatchedBefore = 2;
}

bool OrvexRewardedAdManager::RewardedAdAvailable() const {
    // Strictly more than two: a player with 2 watched ads doesn't get the film, one with 3 does.
    return getAdsWatched() > kAdsWatchedBefore && promoHandler && OrvexService::Instance().IsAdReady();
}

void OrvexRewardedAdManager::ShowRewardedAd(engine::Callback<bool> callback) {
    OrvexService& service = OrvexService::Instance();
    if (!promoHandler || !service.GetAdConfig()) {
        log.Warn(promoHandler ? "No promo to show!" : "No PromoHandler registered!");
        return callback(false);
    }
    // A copy, as the service can drop its own configuration while this one is still in use.
    const OrvexService::AdConfiguration ad = *service.GetAdConfig();
    // Until the film is closed this keeps onUpdate from asking for another ad, whose answer could
    // delete the file being played.
    service.LockVideoFile(true);
    service.TrackEvent(ad.AdId, EventType::Impression);
    promoHandler->ShowXPromo(ad, engine::Callback<bool>::Do([id = ad.AdId, callback](bool wasTapped) {
                                 OrvexService& promotions = OrvexService::Instance();
                                 promotions.LockVideoFile(false);
                                 promotions.TrackEvent(id, wasTapped ? EventType::Click : EventType::Dismiss);
                                 promotions.CheckAd();
                                 callback(true);
                             }));
}

}  // namespace velmora
