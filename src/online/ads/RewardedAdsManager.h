#pragma once

// Shows the player an advertisement, and reports whether it was watched to its end. The ads come from
// registered libraries, of which the first that has one ready is used. To offer an ad for a reward:
//
//     button->SetInteractable(RewardedAdsManager::Instance().IsRewardedAdAvailable());
//     ads.ShowRewardedAd(Callback<bool>::Do(this, [this](bool watched) { ... }));
//
// The callback may come after the screen that has called this was closed.

#include <map>
#include <string>
#include <vector>

#include "core/logging/LogManager.h"
#include "core/tasks/CallbackList.h"
#include "engine/Instant.h"
#include "rules/Manager.h"

namespace velmora {

class IAdLibrary {
public:
    virtual ~IAdLibrary() = default;
    virtual bool RewardedAdAvailable() const = 0;
    /// Calls back with true when the reward is earned.
    virtual void ShowRewardedAd(engine::Callback<bool> callback) = 0;
    virtual bool InterstitialAdAvailable() const { return false; }
    virtual void ShowInterstitialAd(engine::Callback<> callback) { callback(); }
    virtual bool SupportsBanner() const { return false; }
    virtual void ShowBanner() {}
    virtual void HideBanner() {}
    virtual void SetUserId(const std::string& /*id*/) {}
    /// Libraries with a lower number are asked first.
    virtual int GetPriority() const = 0;
    virtual void ShowMediationDebugger() {}
};

class RewardedAdsManager : public Manager<RewardedAdsManager> {
public:
    /// A function that the configuration can list: registers a library, and calls back once it is ready.
    using InitializerFunction = void(engine::Callback<>);

    /// Starts the listed libraries, and calls back when all are ready, or after this time at the latest. A
    /// library that is ready later is still used.
    static constexpr float kLongestStart = 10;  // seconds
    void Initialize(const engine::Callback<>& callback);
    void RegisterAdLibrary(IAdLibrary* library);
    /// Forgets the libraries and the player's id.
    void Reset();
    void SetUserId(const std::string& id);
    const std::string& CachedUserId() const { return cachedUserId; }
    bool HasCachedUserId() const { return !cachedUserId.empty(); }

    bool IsRewardedAdAvailable() const { return FindReady(&IAdLibrary::RewardedAdAvailable); }
    /// Calls back with false at once when no ad is ready.
    void ShowRewardedAd(engine::Callback<bool> callback);

    // Interstitials: ads between two parts of the game, which the player hasn't asked for

    /// Sets the shortest time between an interstitial and the ad before it, of whatever kind.
    void SetInterstitialCappingTime(engine::TimeSpan pause) { interstitialCappingTime = pause; }
    engine::TimeSpan InterstitialCappingTime() const { return interstitialCappingTime; }
    engine::Instant LastAdTimestamp() const { return lastAdTimestamp; }
    bool IsInterstitialAdAvailable() const;
    void ShowInterstitialAd(engine::Callback<> callback);

    // The banner at the lower edge of the screen

    void ShowBanner();
    void HideBanner();

    // How often and how fast the libraries load ads, as reported by them. GetErrors and the two functions
    // that return latencies also clear what they return.

    struct AdLatencyInfo {
        engine::DateTime Timestamp;  // UTC
        float Duration = 0;          // seconds
    };
    void TrackAdError(const std::string& id) { ++errors[id]; }
    std::map<std::string, int32_t> GetErrors() { return std::exchange(errors, {}); }
    void MarkRewardedRequestStatus(bool successful) {
        ++(successful ? rewardedRequestsSucceeded : rewardedRequestsFailed);
    }
    int32_t RewardedRequestsFaild() const { return rewardedRequestsFailed; }
    int32_t RewardedRequestsSucceeded() const { return rewardedRequestsSucceeded; }
    void ClearRewardedRequestStates() { rewardedRequestsFailed = rewardedRequestsSucceeded = 0; }
    void NotifyRewardedLatency(float seconds) { AddSample(rewardedLatency, seconds); }
    void NotifyInterstitialLatency(float seconds) { AddSample(interstitialLatency, seconds); }
    bool HasRewardedAdsLatency() const { return !rewardedLatency.empty(); }
    bool HasInterstitialLatency() const { return !interstitialLatency.empty(); }
    std::vector<AdLatencyInfo> GetRewardedAdsLatency() { return std::exchange(rewardedLatency, {}); }
    std::vector<AdLatencyInfo> GetInterstitialLatency() { return std::exchange(interstitialLatency, {}); }
    void ShowMediationDebugger();

private:
    /// The first library for which isReady returns true, or null.
    IAdLibrary* FindReady(bool (IAdLibrary::*isReady)() const) const;
    void OnLibraryReady();
    static void AddSample(std::vector<AdLatencyInfo>& samples, float seconds);

    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.RewardedAdsManager", true);
    int initCallbackCounter = 0;  // libraries that aren't ready yet
    util::CallbackList initCallbacks;
    std::vector<engine::Ref<IAdLibrary>> adLibraries;  // by priority
    engine::Ref<IAdLibrary> bannerLib;                 // shows the banner now
    std::string cachedUserId;
    engine::TimeSpan interstitialCappingTime;
    engine::Instant lastAdTimestamp = engine::Instant::Now();

    std::map<std::string, int32_t> errors;  // how often, by id
    int32_t rewardedRequestsFailed = 0;
    int32_t rewardedRequestsSucceeded = 0;
    std::vector<AdLatencyInfo> rewardedLatency, interstitialLatency;
};

}  // namespace velmora
