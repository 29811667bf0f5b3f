#pragma once

// Shows the player an advertisement, and says whether it was watched to its end. Where it comes from is a
// library's business; the first that has one ready is asked. Whoever offers an ad for a gain asks twice:
//
//     button->SetInteractable(RewardedAdsManager::Instance().IsRewardedAdAvailable());
//     ads.ShowRewardedAd(Callback<bool>::Do(this, [this](bool watched) { ... }));
//
// The answer may come after the screen that asked has gone.

#include <string>
#include <vector>

#include "core/tasks/CallbackList.h"
#include "engine/Platform.h"
#include "rules/Manager.h"

namespace velmora {

class IAdLibrary {
public:
    virtual ~IAdLibrary() = default;
    virtual bool RewardedAdAvailable() const = 0;
    /// True when the reward is earned.
    virtual void ShowRewardedAd(engine::Callback<bool> callback) = 0;
    virtual bool InterstitialAdAvailable() const { return false; }
    virtual void ShowInterstitialAd(engine::Callback<> callback) { callback(); }
    virtual void SetUserId(const std::string& /*id*/) {}
    /// Lower ones are asked first.
    virtual int GetPriority() const = 0;
};

class RewardedAdsManager : public Manager<RewardedAdsManager> {
public:
    /// What the configuration can list: registers a library, and calls back once it is ready.
    using InitializerFunction = void(engine::Callback<>);

    /// Starts the listed libraries, and calls back when all are ready.
    void Initialize(const engine::Callback<>& callback);
    void RegisterAdLibrary(IAdLibrary* library);
    /// Forgets the libraries and the player.
    void Reset();
    void SetUserId(const std::string& id);
    const std::string& CachedUserId() const { return cachedUserId; }

    bool IsRewardedAdAvailable() const { return FindReady(&IAdLibrary::RewardedAdAvailable); }
    /// False at once when there is none.
    void ShowRewardedAd(engine::Callback<bool> callback);

    // Ads between two parts of the game, which nobody has asked for

    /// They keep that distance from any ad before.
    void SetInterstitialCappingTime(engine::TimeSpan pause) { interstitialCappingTime = pause; }
    bool IsInterstitialAdAvailable() const;
    void ShowInterstitialAd(engine::Callback<> callback);

private:
    /// The first library that says so.
    IAdLibrary* FindReady(bool (IAdLibrary::*isReady)() const) const;
    void OnLibraryReady();

    int initCallbackCounter = 0;  // libraries that aren't ready yet
    util::CallbackList initCallbacks;
    std::vector<engine::Ref<IAdLibrary>> adLibraries;  // by priority
    std::string cachedUserId;
    engine::TimeSpan interstitialCappingTime;
    engine::DateTime lastAdTimestamp = engine::TheClock().UtcNow();
};

}  // namespace velmora
