/*
 * Connects the sources of tracking data with the places that book them or pass them on.
 * Attributions go to AttributionManager, reached days to the hub's retention event, and changed
 * library ids into the player's database. The advertising id takes its own path: it is requested
 * first, and used only if tracking is allowed.
 */
#include "online/tracking/Tracking.h"

#include "actions/TrackingTransactions.h"
#include "gamedb/TransactionDBManager.h"
#include "online/ads/OrvexService.h"
#include "online/tracking/AttributionHub.h"
#include "online/tracking/TrackingHub.h"
#include "online/tracking/TrackingIds.h"

namespace velmora {

using engine::Callback;
using transaction::TransactionDBManager;

void Tracking::Start() {
    AdvertiserIdManager::Instance().RetrieveId(Callback<>::Of<&Tracking::OnAdvertiserId>(this));

    TrackingHub& hub = TrackingHub::Instance();
    AttributionHub::Instance().NewAttribution.AddOnce<&AttributionManager::LogAttribution>(
        &AttributionManager::Instance());
    hub.TrackingIdUpdated.AddOnce<&Tracking::updateTrackingIds>(this);
    RetentionTrackingManager::Instance().DayReached.AddOnce<&TrackingHub::TrackRetention>(&hub);
    // Comes last because a library may report at once, and an attribution raised before the
    // subscription above would be lost.
    hub.Initialize();
}

void Tracking::OnAdvertiserId() {
    AdvertiserIdManager& manager = AdvertiserIdManager::Instance();
    // Without permission the id reaches neither the database nor OrvexService.
    if (!manager.TrackingEnabled()) return;
    TransactionDBManager::Instance().ApplyTransaction(
        transaction::TrackAdIdTransaction(manager.AdvertiserId()));
    OrvexService::Instance().Initialize("sd", manager.AdvertiserId());
}

void Tracking::updateTrackingIds() {
    const auto ids = TrackingHub::Instance().GetTrackingIds();
    if (const auto found = ids.find("AppsFlyer"); found != ids.end())
        TransactionDBManager::Instance().ApplyTransaction(
            transaction::TrackAppsFlyerIdTransaction(found->second));
}

}  // namespace velmora
