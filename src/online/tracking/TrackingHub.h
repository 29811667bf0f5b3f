#pragma once

// The one place where the game says that something worth tracking has happened: an ad was seen, something was
// bought, a player came back. The hub knows no tracking library. Libraries subscribe to its events, and
// a configuration lists which of them are started. What they may send: Tracking.h

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/Callback.h"
#include "engine/Time.h"
#include "rules/Manager.h"

namespace velmora {

class TrackingHub : public Manager<TrackingHub> {
public:
    /// What the configuration can list: a static function that starts one library.
    using InitializerFunction = void();
    using GetInstallTimeDelegate = std::function<engine::DateTime()>;  // UTC
    using LogDelegate = engine::Callback<std::string, std::string>;    // category and message
    using GetTrackingIdDelegate = std::function<std::pair<std::string, std::string>()>;  // key and value

    TrackingHub();
    /// Starts the listed libraries.
    void Initialize();

    // What happens in the game

    void TrackAdImpression();
    void TrackInterstitialImpression();
    void TrackRewardedAdWatched();
    /// A milestone that distinguishes engaged players from casual ones: "sector_completed_50".
    void TrackUAEvent(const std::string& name);
    void TrackPurchase(float price, std::string currency) { Purchase(price, std::move(currency)); }
    void TrackRetention(int day) { Retention(day); }
    /// Reports each of the first seven days after the installation once, also those that were missed.
    void OnSessionStart();

    // Events for the libraries. What happens for the fifth, tenth, ... time in the first two days also raises
    // a UAEvent of its own: "AdImpression_10_24h".

    engine::Event<> RewardedAdWatched;
    engine::Event<float, std::string> Purchase;  // price and currency
    engine::Event<std::string> UAEvent;
    engine::Event<int> Retention;  // days since the installation
    engine::Event<> TrackingIdUpdated;

    // What libraries provide. Without the install time, OnSessionStart does nothing, and repeated events
    // raise no UAEvent of their own.

    void SetInstallTimeGetter(GetInstallTimeDelegate source) { installTimeGetter = std::move(source); }
    void AddLogger(LogDelegate logger) { loggers += std::move(logger); }
    void LogDev(const std::string& category, const std::string& message) { loggers(category, message); }
    void AddGetTrackingIdDelegate(GetTrackingIdDelegate source) {
        trackingIdDelegates.push_back(std::move(source));
    }
    /// The ids of this installation at the libraries; the first answer for a key counts.
    std::map<std::string, std::string> GetTrackingIds() const;
    void NotifyUpdatedTrackingId() { TrackingIdUpdated(); }

private:
    void count(const std::string& name);
    void checkAggregatedEvents(const std::string& name);
    engine::TimeSpan sinceInstallation() const;

    GetInstallTimeDelegate installTimeGetter;
    engine::Event<std::string, std::string> loggers;
    std::vector<GetTrackingIdDelegate> trackingIdDelegates;
};

}  // namespace velmora
