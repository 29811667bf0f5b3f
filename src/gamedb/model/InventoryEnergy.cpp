/*
 * Computes how much energy the player has at a given time. Nothing counts up in the background: an
 * entry holds the amount at its last change, and GetEnergyCount adds what has been generated
 * since, up to the maximum. The other queries build on that, and AddEnergy stores the result as
 * the new starting point.
 */
#include "gamedb/model/InventoryEnergy.h"

#include <algorithm>
#include <string>

#include "core/DateTimeUtil.h"
#include "core/config/items/EnergyConfig.h"
#include "engine/Log.h"
#include "gamedb/RecordFields.h"

using engine::DateTime;
using engine::TimeSpan;

namespace velmora::transaction::db {

namespace {

/// Null when an energy has no usable configuration. Only the first such energy is logged, since a forged
/// savegame may contain any number of them.
const EnergyConfig* ConfigOf(EnergyTypes type) {
    const EnergyConfig* config = InventoryEnergy::FindConfig ? InventoryEnergy::FindConfig(type) : nullptr;
    // Generated divides by RegenerationTime, so a regenerating energy needs a positive one.
    if (config && (!config->IsRegenerating || config->RegenerationTime > 0)) return config;
    static bool isReported = false;
    if (!std::exchange(isReported, true))
        engine::LogError("Energy " + std::to_string(static_cast<int>(type)) + " has no usable configuration");
    return nullptr;
}

// RegenerationTime is the number of seconds for one unit: at 300, 750 seconds give 2.5. A time
// before the last usage gives 0 rather than a loss.
float Generated(const EnergyConfig& config, int32_t lastUsage, DateTime time) {
    if (!config.IsRegenerating) return 0;
    const double seconds = (time - util::DateTimeUtil::FromUnixtime(lastUsage)).Seconds();
    return static_cast<float>(std::max(seconds, 0.0) / config.RegenerationTime);
}

}  // namespace

float InventoryEnergy::GetEnergyCount(EnergyTypes type, DateTime time) const {
    const EnergyEntry entry = lookup.Get(type);
    const EnergyConfig* config = ConfigOf(type);
    // What was bought beyond the maximum stays until it is used.
    if (!config || entry.count >= static_cast<float>(config->Maximum)) return entry.count;
    // With a maximum of 10 and a count of 4, 2.5 generated units give 6.5, and 9 give 10.
    return std::min(entry.count + Generated(*config, entry.lastUsage, time),
                    static_cast<float>(config->Maximum));
}

bool InventoryEnergy::IsGenerating(EnergyTypes type, DateTime time) const {
    const EnergyConfig* config = ConfigOf(type);
    return config && config->IsRegenerating &&
           GetEnergyCount(type, time) < static_cast<float>(config->Maximum);
}

TimeSpan InventoryEnergy::TillItsFull(EnergyTypes type, DateTime time) const {
    const EnergyConfig* config = ConfigOf(type);
    if (!config || !config->IsRegenerating) return TimeSpan::Max();
    const float missing = static_cast<float>(config->Maximum) - GetEnergyCount(type, time);
    // At 6.5 of 10 and 300 seconds per unit, this is 3.5 * 300 = 1050 seconds.
    return TimeSpan::FromSeconds(missing * config->RegenerationTime);
}

void InventoryEnergy::AddEnergy(EnergyTypes type, float amount, DateTime time) {
    EnergyEntry& entry = lookup[type];
    // Generated energy has to go into the count before lastUsage moves on, or it would be lost.
    // The time never moves back, since the same span would then be generated twice.
    entry.count = std::as_const(*this).GetEnergyCount(type, time) + amount;
    entry.lastUsage = std::max(entry.lastUsage, util::DateTimeUtil::ToUnixtime(time));
}

// The type is left out here because the map stores it as the key; the JSON entries carry it
// themselves.
void InventoryEnergy::EnergyEntry::Fields(BinaryFields& f) { f(lastUsage, count); }
void InventoryEnergy::EnergyEntry::Fields(JsonFields& f) {
    f("type", type), f("lastUsage", lastUsage), f("count", count);
}

void InventoryEnergy::Fields(BinaryFields& f) {
    f.Version(1);
    f(lookup);
}

void InventoryEnergy::Fields(JsonFields& f) {
    // Works on a copy, so that the types can be filled in for writing, and entries that were read
    // can be filtered before they reach lookup.
    OrderedMap<EnergyTypes, EnergyEntry> data = lookup;
    for (auto& [type, entry] : data) entry.type = type;
    f("data", data);
    if (!f.IsReading()) return;
    lookup.Clear();
    for (const auto& [type, entry] : data)
        if (static_cast<int32_t>(type) >= 0) lookup[type] = entry;  // no energy has a negative number
}

}  // namespace velmora::transaction::db
