/*
 * Creates the banner and brings together two things that can happen in either order: the game's
 * wish to show it, kept in showBanner, and the mediation's news that it has loaded, kept in
 * bannerAvailable. ShowBanner and the loaded event each check the other's flag, and the later one
 * puts the banner on the screen.
 */
#include "online/ads/MaxApplovinBannerManager.h"

#include "online/ads/MaxApplovinConfigManager.h"

namespace velmora {

namespace {
const std::string& BannerUnit() { return MaxApplovinConfigManager::Instance().BannerAdId(); }
}  // namespace

void MaxApplovinBannerManager::Initialize() {
    log.Info("Initialize()");
    using Self = MaxApplovinBannerManager;
    BannerAds& ads = AdMediation::Current->Banners();
    // The handlers are added before Create, so they hear of the first load however soon it ends.
    ads.Loaded.Add<&Self::onBannerAdLoadedEvent>(this);
    ads.LoadFailed.Add<&Self::onBannerAdLoadFailedEvent>(this);
    ads.Clicked.Add<&Self::onBannerAdClickedEvent>(this);
    ads.Expanded.Add<&Self::onBannerAdExpandedEvent>(this);
    ads.Collapsed.Add<&Self::onBannerAdCollapsedEvent>(this);
    ads.Create(BannerUnit());
    initialized = true;
}

void MaxApplovinBannerManager::ShowBanner() {
    // Kept even if nothing can be shown yet; onBannerAdLoadedEvent looks at it later.
    showBanner = true;
    if (bannerAvailable && AdMediation::Current) AdMediation::Current->Banners().Show(BannerUnit());
}

void MaxApplovinBannerManager::HideBanner() {
    showBanner = false;
    // Asks for initialized and not for bannerAvailable: a banner still has to be hidden when a
    // later load has failed and cleared that flag.
    if (initialized && AdMediation::Current) AdMediation::Current->Banners().Hide(BannerUnit());
}

void MaxApplovinBannerManager::onBannerAdLoadedEvent(const std::string& adUnit) {
    log.Info("onBannerAdLoadedEvent() " + adUnit);
    bannerAvailable = true;
    if (showBanner) ShowBanner();
}

void MaxApplovinBannerManager::onBannerAdLoadFailedEvent(const std::string& adUnit, int error) {
    log.Info("onBannerAdLoadFailedEvent() " + adUnit + " " + std::to_string(error));
    bannerAvailable = false;
}

void MaxApplovinBannerManager::onBannerAdClickedEvent(const std::string& adUnit) {
    log.Info("onBannerAdClickedEvent() " + adUnit);
}

void MaxApplovinBannerManager::onBannerAdExpandedEvent(const std::string& adUnit) {
    log.Info("onBannerAdExpandedEvent() " + adUnit);
}

void MaxApplovinBannerManager::onBannerAdCollapsedEvent(const std::string& adUnit) {
    log.Info("onBannerAdCollapsedEvent() " + adUnit);
}

}  // namespace velmora
