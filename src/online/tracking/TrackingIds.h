#pragma once

// What the backend learns about the installation itself: the advertising id where the player allows it, where
// the installation came from, and whether the player is still there after some days.

#include <string>
#include <vector>

#include "core/logging/LogManager.h"
#include "engine/Callback.h"
#include "rules/Manager.h"

namespace velmora {

class AdvertiserIdManager : public Manager<AdvertiserIdManager> {
public:
    /// Empty until the device has answered. Whoever reads it too early makes the device look for it.
    const std::string& AdvertiserId();
    bool TrackingEnabled() const { return trackingEnabled; }
    /// Asks the device, and calls back when it has answered. Those who ask meanwhile share the answer.
    void RetrieveId(engine::Callback<> callback);

private:
    void AskDevice();
    void OnAnswer(const std::string& id, bool mayTrack, const std::string& error);

    std::string advertiserId;
    bool trackingEnabled = false;
    std::vector<engine::Callback<>> callbacks;
    bool retrievingId = false;
};

class AttributionManager : public Manager<AttributionManager> {
public:
    /// For whoever learns where the installation came from. A new player's database can't take that before
    /// the game has begun; until then it is kept here.
    void LogAttribution(const std::string& provider, const std::string& data);

private:
    struct AttribCacheEntry {
        std::string Provider;
        std::string Data;
    };
    std::vector<AttribCacheEntry> cache;
};

class RetentionTrackingManager : public Manager<RetentionTrackingManager> {
public:
    /// The player came back that many days after the installation, or later. Once for each of seven days.
    engine::Event<int> DayReached;
    /// At each start, and when the player comes back from another application.
    void OnSessionStart();

private:
    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.RetentionTrackingManager", false);
};

}  // namespace velmora
