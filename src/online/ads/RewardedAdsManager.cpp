/*
 * Starts the ad libraries named in a configuration and passes each request for an ad to the first
 * library that reports being ready. RegisterAdLibrary keeps the libraries sorted by priority, and
 * FindReady walks them in that order for rewarded ads, interstitials and banners alike. Rewarded
 * ads and interstitials share one timestamp, set when either ends, from which the pause before the
 * next interstitial is measured.
 */
#include "online/ads/RewardedAdsManager.h"

#include <algorithm>

#include "core/config/InitializorFunctionsConfig.h"
#include "core/time/TimeManager.h"
#include "engine/Assets.h"
#include "online/tracking/TrackingHub.h"

namespace velmora {

using engine::Callback;

void RewardedAdsManager::Initialize(const Callback<>& callback) {
    const auto config = engine::Assets::Load<InitializorFunctionsConfig>("NimbraAdsConfig");
    const auto libraries =
        config ? config->GetFunctions<InitializerFunction>() : std::vector<InitializerFunction*>();
    // With nothing to start, OnLibraryReady would never run, and the caller would wait for the
    // timer.
    if (libraries.empty()) return callback();
    initCallbacks.AddCallback(callback);
    // Set to the full number before the loop, as a library may call back while its initializer
    // still runs.
    initCallbackCounter = static_cast<int>(libraries.size());
    TimeManager::Instance().Wait(kLongestStart, Callback<>::Do(this, [this] {
                                     if (initCallbackCounter > 0)
                                         log.Warn("An ad library takes too long to start");
                                     initCallbacks.CallCallbacks();
                                 }));
    for (InitializerFunction* initialize : libraries)
        initialize(Callback<>::Of<&RewardedAdsManager::OnLibraryReady>(this));
}

void RewardedAdsManager::OnLibraryReady() {
    if (--initCallbackCounter == 0) initCallbacks.CallCallbacks();
}

void RewardedAdsManager::RegisterAdLibrary(IAdLibrary* library) {
    if (!library) return;
    adLibraries.emplace_back(library);
    // Stable, so libraries of equal priority are asked in the order in which they registered.
    std::ranges::stable_sort(adLibraries, {},
                             [](const auto& each) { return each ? each->GetPriority() : 0; });
}

void RewardedAdsManager::Reset() {
    adLibraries.clear();
    cachedUserId.clear();
}

void RewardedAdsManager::SetUserId(const std::string& id) {
    cachedUserId = id;
    for (const auto& library : adLibraries)
        if (library && library->RewardedAdAvailable()) library->SetUserId(id);
}

IAdLibrary* RewardedAdsManager::FindReady(bool (IAdLibrary::*isReady)() const) const {
    for (const auto& library : adLibraries)
        if (library && (library.Get()->*isReady)()) return library.Get();
    return nullptr;
}

void RewardedAdsManager::ShowRewardedAd(Callback<bool> callback) {
    IAdLibrary* library = FindReady(&IAdLibrary::RewardedAdAvailable);
    if (!library) return callback(false);
    TrackingHub::Instance().TrackAdImpression();
    library->ShowRewardedAd(Callback<bool>::Do(this, [this, callback](bool watched) {
        // Taken when the ad ends, watched or not, so the film's own length doesn't use up the
        // pause.
        lastAdTimestamp = engine::Instant::Now();
        if (watched) TrackingHub::Instance().TrackRewardedAdWatched();
        callback(watched);
    }));
}

bool RewardedAdsManager::IsInterstitialAdAvailable() const {
    // With a pause of 60 seconds, an ad that ended 45 seconds ago still blocks the interstitial.
    // The timestamp starts at the manager's creation, so the first interstitial waits as well.
    return lastAdTimestamp.Elapsed() >= interstitialCappingTime &&
           FindReady(&IAdLibrary::InterstitialAdAvailable);
}

void RewardedAdsManager::ShowInterstitialAd(Callback<> callback) {
    IAdLibrary* library = FindReady(&IAdLibrary::InterstitialAdAvailable);
    if (!library) return callback();
    TrackingHub::Instance().TrackAdImpression();
    TrackingHub::Instance().TrackInterstitialImpression();
    library->ShowInterstitialAd(Callback<>::Do(this, [this, callback] {
        lastAdTimestamp = engine::Instant::Now();
        callback();
    }));
}

void RewardedAdsManager::ShowBanner() {
    HideBanner();
    // Remembered because a later search might find another library, and HideBanner must reach the
    // one that shows the banner.
    bannerLib = FindReady(&IAdLibrary::SupportsBanner);
    if (bannerLib) bannerLib->ShowBanner();
}

void RewardedAdsManager::HideBanner() {
    if (bannerLib) bannerLib->HideBanner();
    bannerLib = nullptr;
}

void RewardedAdsManager::ShowMediationDebugger() {
    for (const auto& library : adLibraries)
        if (library) library->ShowMediationDebugger();
}

void RewardedAdsManager::AddSample(std::vector<AdLatencyInfo>& samples, float seconds) {
    constexpr size_t most = 10;
    // Keeps the first ten samples and drops later ones until the getter empties the list.
    if (samples.size() < most) samples.push_back({engine::TheClock().UtcNow(), seconds});
}

}  // namespace velmora
