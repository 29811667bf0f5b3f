/*
 * Names the keys under which the ad ids are stored and reads them from the assets when the manager
 * is created.
 */
#include "online/ads/MaxApplovinConfigManager.h"

#include "engine/Assets.h"

namespace velmora {

REGISTER_RECORD(MaxApplovinConfig);

void MaxApplovinConfig::Fields(engine::FieldList& f) {
    f("sdkKey", SDKKey);
    f("androidRewardeddAdUnit", AndroidRewradedAdId), f("iosRewardeddAdUnit", IOSRewradedAdId);
    f("androidInterstitialAdUnit", AndroidInterstitialAdId), f("iosInterstitialAdUnit", IOSInterstitialAdId);
    f("androidBannerAdUnit", AndroidBannerAdId), f("iosBannerAdUnit", IOSBannerAdId);
    f("adMobAppId", AdMobAndroidAppId), f("adMobiOSAppId", AdMobiOSAppId);
}

MaxApplovinConfigManager::MaxApplovinConfigManager() {
    // If the asset can't be loaded, the ids stay empty, HasRewardedAds and its siblings return
    // false, and MaxAppLovinManager starts none of the ad managers.
    if (const auto loaded = engine::Assets::Load<MaxApplovinConfig>("MaxApplovinConfig")) config = *loaded;
}

}  // namespace velmora
