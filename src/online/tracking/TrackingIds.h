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
    /// Empty until the device has answered. A call before that requests the id.
    const std::string& AdvertiserId();
    bool TrackingEnabled() const { return trackingEnabled; }
    /// Requests the id from the device, and calls back when it has answered. Calls meanwhile share the
    /// answer.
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
    /// Books where the installation came from. If the game hasn't begun, a new player's database can't take
    /// that: it is kept here, and booked with the next call.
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
    /// Raised when the player comes back that many days after the installation, or later. Once for each of
    /// the first seven days.
    engine::Event<int> DayReached;
    /// Called at each start, and when the player comes back from another application.
    void OnSessionStart();

private:
    const logging::Logger& log =
        logging::LogManager::Instance().GetLogger("velmora.RetentionTrackingManager", false);
};

}  // namespace velmora
