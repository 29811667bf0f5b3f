#pragma once

// The ids of this game at the ad mediation. An ad unit that is empty isn't used.

#include <string>

#include "engine/Record.h"
#include "rules/Manager.h"

namespace velmora {

class MaxApplovinConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f);

    std::string SDKKey;
    std::string AndroidRewradedAdId, IOSRewradedAdId;
    std::string AndroidInterstitialAdId, IOSInterstitialAdId;
    std::string AndroidBannerAdId, IOSBannerAdId;
    std::string AdMobAndroidAppId, AdMobiOSAppId;  // the game's ids at one of the networks
};

class MaxApplovinConfigManager : public Manager<MaxApplovinConfigManager> {
public:
    /// Loads the configuration from the assets.
    MaxApplovinConfigManager();
    explicit MaxApplovinConfigManager(MaxApplovinConfig config) : config(std::move(config)) {}

    const std::string& SDKKey() const { return config.SDKKey; }
    const std::string& RewardedAdId() const { return config.AndroidRewradedAdId; }
    const std::string& InterstitialAdId() const { return config.AndroidInterstitialAdId; }
    const std::string& BannerAdId() const { return config.AndroidBannerAdId; }
    const std::string& AdMobAndroidAppId() const { return config.AdMobAndroidAppId; }
    const std::string& AdMobiOSAppId() const { return config.AdMobiOSAppId; }

    bool HasRewardedAds() const { return !RewardedAdId().empty(); }
    bool HasInterstitialAds() const { return !InterstitialAdId().empty(); }
    bool HasBannerAds() const { return !BannerAdId().empty(); }

private:
    MaxApplovinConfig config;
};

}  // namespace velmora
