/*
 * Turns calls from the game into events for libraries, and counts some of them in
 * TrackingHubDataManager. Ads and milestones go through count, which stores the new number and
 * then checks whether it deserves an event of its own; purchases are passed on uncounted. Whatever
 * depends on the installation's age is skipped until the install time getter is set.
 */
#include "online/tracking/TrackingHub.h"

#include <algorithm>

#include "actions/Notifications.h"
#include "core/config/InitializorFunctionsConfig.h"
#include "engine/Assets.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "online/tracking/TrackingHubData.h"

namespace velmora {

TrackingHub::TrackingHub() { Notify().PurchaseBooked.Add<&TrackingHub::TrackPurchase>(this); }

void TrackingHub::Initialize() {
    const auto config = engine::Assets::Load<InitializorFunctionsConfig>("NimbraTrackingConfig");
    if (!config) return;
    for (InitializerFunction* startLibrary : config->GetFunctions<InitializerFunction>()) startLibrary();
}

void TrackingHub::TrackAdImpression() {
    engine::LogInfo("Called track impression!");
    count("AdImpression");
}

void TrackingHub::TrackInterstitialImpression() { count("InterstitialImpression"); }

void TrackingHub::TrackRewardedAdWatched() {
    RewardedAdWatched();
    count("RewardedAdsWatched");
}

void TrackingHub::TrackUAEvent(const std::string& name) {
    UAEvent(name);
    count(name);
}

void TrackingHub::OnSessionStart() {
    if (!installTimeGetter) return;
    TrackingHubDataManager& data = TrackingHubDataManager::Instance();
    // After three days this gives 3, so days 1 to 3 are looked at and those without a marker are
    // reported. With a clock set before the installation the loop doesn't run.
    const int days = std::min(7, engine::ToInteger<int>(sinceInstallation().Days()));
    for (int day = 1; day <= days; ++day) {
        const std::string marker = "tracking_retention_D" + std::to_string(day);
        if (data.GetCustomEventCount(marker) != 0) continue;
        TrackRetention(day);
        // Stored directly instead of through count, so that a marker doesn't raise a UAEvent of
        // its own.
        data.AddCustomEvent(marker);
    }
}

std::map<std::string, std::string> TrackingHub::GetTrackingIds() const {
    std::map<std::string, std::string> ids;
    for (const GetTrackingIdDelegate& source : trackingIdDelegates) {
        auto [key, value] = source();
        if (!key.empty() && !value.empty()) ids.try_emplace(std::move(key), std::move(value));
    }
    return ids;
}

void TrackingHub::count(const std::string& name) {
    TrackingHubDataManager::Instance().AddCustomEvent(name);
    checkAggregatedEvents(name);
}

void TrackingHub::checkAggregatedEvents(const std::string& name) {
    if (!installTimeGetter) return;
    const int32_t count = TrackingHubDataManager::Instance().GetCustomEventCount(name);
    if (count % 5 != 0) return;
    const std::string event = name + "_" + std::to_string(count);
    const double days = sinceInstallation().Days();
    // The tenth impression after 12 hours raises both AdImpression_10_24h and AdImpression_10_48h,
    // after 36 hours only the second. They are raised without being counted, so they can't trigger
    // further ones.
    if (days <= 1) UAEvent(event + "_24h");
    if (days <= 2) UAEvent(event + "_48h");
}

// Callers check the getter first, since calling an empty std::function throws.
engine::TimeSpan TrackingHub::sinceInstallation() const {
    return engine::TheClock().UtcNow() - installTimeGetter();
}

}  // namespace velmora
