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

namespace {

/// At a second start in the same process it is there already.
template <class... Args>
void SubscribeOnce(engine::Event<Args...>& event, const Callback<Args...>& listener) {
    event -= listener;
    event += listener;
}

}  // namespace

void Tracking::Start() {
    AdvertiserIdManager::Instance().RetrieveId(Callback<>::Of<&Tracking::OnAdvertiserId>(this));

    AttributionManager& attribution = AttributionManager::Instance();
    RetentionTrackingManager& retention = RetentionTrackingManager::Instance();
    TrackingHub& hub = TrackingHub::Instance();
    SubscribeOnce(AttributionHub::Instance().NewAttribution,
                  Callback<const std::string&, const std::string&>::Of<&AttributionManager::LogAttribution>(
                      &attribution));
    SubscribeOnce(hub.TrackingIdUpdated, Callback<>::Of<&Tracking::updateTrackingIds>(this));
    SubscribeOnce(retention.DayReached, Callback<int>::Of<&TrackingHub::TrackRetention>(&hub));
    hub.Initialize();
}

void Tracking::OnAdvertiserId() {
    AdvertiserIdManager& manager = AdvertiserIdManager::Instance();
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
