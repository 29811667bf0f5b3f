/*
 * Collects three facts about the installation: its advertising id, where it came from, and the
 * days after which the player was back. Callers waiting for the id share one request, attributions
 * wait in a cache until the player's database can take them, and reported days are remembered as
 * tutorial keys.
 */
#include "online/tracking/TrackingIds.h"

#include <algorithm>
#include <utility>

#include "actions/TrackingTransactions.h"
#include "device/AdvertisingId.h"
#include "engine/Log.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/TutorialManager.h"

namespace velmora {

using transaction::TransactionDBManager;

const std::string& AdvertiserIdManager::AdvertiserId() {
    if (advertiserId.empty()) AskDevice();
    return advertiserId;
}

void AdvertiserIdManager::RetrieveId(engine::Callback<> callback) {
    // Queued before asking, because without an advertising id on the device the answer comes while
    // AskDevice is still running.
    callbacks.push_back(std::move(callback));
    AskDevice();
}

void AdvertiserIdManager::AskDevice() {
    if (retrievingId) return;
    retrievingId = true;
    const auto answer = AdvertisingId::Answer::Of<&AdvertiserIdManager::OnAnswer>(this);
    if (AdvertisingId::Current)
        AdvertisingId::Current->Request(answer);
    else
        answer({}, false, "this device has no advertising id");
}

void AdvertiserIdManager::OnAnswer(const std::string& id, bool mayTrack, const std::string& error) {
    retrievingId = false;
    advertiserId = id;
    trackingEnabled = mayTrack;
    // Never the id itself: logs are read by many.
    engine::LogInfo(std::string("### Got advertiser info: ") + (mayTrack ? "True " : "False ") + error);
    // The list is emptied before the calls, so a callback may request the id again without
    // changing the list being walked. The id and the permission are already set, since callbacks
    // such as Tracking::OnAdvertiserId read them.
    for (const engine::Callback<>& callback : std::exchange(callbacks, {})) callback();
}

void AttributionManager::LogAttribution(const std::string& provider, const std::string& data) {
    cache.push_back({provider, data});
    TransactionDBManager& database = TransactionDBManager::Instance();
    if (!database.IsReady() || database.LatestLiveTransaction() == 0) return;
    // Books the kept entries in the order of their arrival, the new one last.
    for (const AttribCacheEntry& entry : std::exchange(cache, {}))
        database.ApplyTransaction(transaction::AttributionTransaction_v2(entry.Provider, entry.Data));
}

void RetentionTrackingManager::OnSessionStart() {
    const auto& meta = TransactionDBManager::Instance().Statistics().meta;
    if (!meta.HasInstallTimestamp()) return;
    const double daysSince = (engine::TheClock().UtcNow() - meta.InstallTimestamp()).Days();
    TutorialManager& tutorial = TutorialManager::Instance();
    // On day 3 with only D1 stored, days 2 and 3 are raised, in that order. From day 7 on the
    // range stays 1 to 7.
    for (int day = 1; day <= std::min(7, engine::ToInteger<int>(daysSince)); ++day) {
        const std::string key = "tracking_retention_D" + std::to_string(day);
        if (tutorial.ExistsTutorialKey(key)) continue;
        log.Info("Back on day " + std::to_string(day));
        DayReached(day);
        tutorial.SetTutorialKey(key, true);
    }
}

}  // namespace velmora
