#pragma once

// How often each tracked event has happened since the game was installed: "AdImpression", 12 times. The
// counts outlive the process, for libraries that want to know of the tenth ad but not of every single one.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/OrderedMap.h"
#include "core/UtilDataStream.h"
#include "rules/Manager.h"

namespace velmora {

class TrackingHubData {
public:
    void AddCustomEvent(const std::string& name) { ++customEvents[name]; }
    int32_t GetCustomEventCount(const std::string& name) const { return customEvents.Get(name); }
    /// The events that have happened a multiple of that many times.
    std::vector<std::string> GetEvents(int32_t modulo) const;

    void Serialize(util::DataStream& stream) const;
    /// Leaves no events when the bytes aren't such data or come from another version of the game.
    void Deserialize(util::DataStream& stream);

private:
    OrderedMap<std::string, int32_t> customEvents;
};

class TrackingHubDataManager : public Manager<TrackingHubDataManager> {
public:
    /// Counts the event and stores all counts.
    void AddCustomEvent(const std::string& name);
    int32_t GetCustomEventCount(const std::string& name) { return data().GetCustomEventCount(name); }
    std::vector<std::string> GetEventCounts(int32_t modulo) { return data().GetEvents(modulo); }

private:
    TrackingHubData& data();

    std::optional<TrackingHubData> cachedData;
};

}  // namespace velmora
