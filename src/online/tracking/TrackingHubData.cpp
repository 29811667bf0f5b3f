/*
 * Keeps the event counts in memory and writes the whole table to one file after each counted
 * event. The first access reads that file, so new counts build on the stored ones. Serialize and
 * Deserialize must keep the same order of fields.
 */
#include "online/tracking/TrackingHubData.h"

#include "gamedb/HashedFileUtil.h"

namespace velmora {

namespace {
// Raise this when the layout changes. Files with another number are then read as empty, which
// loses their counts.
constexpr int32_t kTrackingVersion = 1;
constexpr size_t kSmallestCount = 1 + sizeof(int32_t);  // a missing name and its count
const char* const kHubFile = "TrackingHubData";
}  // namespace

std::vector<std::string> TrackingHubData::GetEvents(int32_t modulo) const {
    std::vector<std::string> names;
    // With a modulo of 5, counts of 5 and 10 match and 12 doesn't. The modulo must not be 0.
    for (const auto& [name, count] : customEvents)
        if (count > 0 && count % modulo == 0) names.push_back(name);
    return names;
}

void TrackingHubData::Serialize(util::DataStream& stream) const {
    stream.Write(kTrackingVersion);
    stream.Write(static_cast<int32_t>(customEvents.Size()));
    for (const auto& [name, count] : customEvents) {
        stream.Write(name);
        stream.Write(count);
    }
}

void TrackingHubData::Deserialize(util::DataStream& stream) {
    customEvents.Clear();
    if (stream.ReadInt() != kTrackingVersion) return;
    for (int32_t left = stream.ReadCount(kSmallestCount); left > 0; --left) {
        const std::string name = stream.ReadText();
        customEvents[name] = stream.ReadInt();
    }
    // A read that fails midway would leave only part of the counts, so all are dropped.
    if (stream.Failed()) customEvents.Clear();
}

void TrackingHubDataManager::AddCustomEvent(const std::string& name) {
    data().AddCustomEvent(name);
    engine::Bytes bytes;
    util::DataStream stream(bytes);
    data().Serialize(stream);
    HashedFileUtil::SaveSecure(kHubFile, bytes);  // a full disk costs counts, nothing a player would miss
}

TrackingHubData& TrackingHubDataManager::data() {
    if (cachedData) return *cachedData;
    // Set before reading, so that a missing file leaves an empty table and isn't looked for again.
    cachedData.emplace();
    if (const auto bytes = HashedFileUtil::LoadSecure(kHubFile)) {
        util::DataStream stream(*bytes);
        cachedData->Deserialize(stream);
    }
    return *cachedData;
}

}  // namespace velmora
