/*
 * Holds the rules of the ship's data that go beyond plain lookups, and the stored form of each
 * section. ShipData passes a record on to its sections, each of which has a binary version of its
 * own, so one can grow without changing the others. Fallbacks for colours and cleared slots are
 * applied on reading, not stored as resolved values.
 */
#include "gamedb/model/ShipData.h"

#include <algorithm>

namespace velmora::transaction::db {

namespace {

/// The value that is stored for a cleared slot.
const std::string kNoTech = "<empty>";

}  // namespace

void ShipDataTechtree::Fields(BinaryFields& f) {
    f.Version(1);
    f(lookup);
}

namespace {

/// A researched level in the backend's JSON.
struct TechtreeEntryObject {
    int32_t level = 0;

    void Fields(JsonFields& f) { f("level", level); }
};

}  // namespace

void ShipDataTechtree::Fields(JsonFields& f) {
    // In the JSON each level is wrapped in an object. This temporary map is filled for writing,
    // and after reading it replaces the lookup.
    OrderedMap<std::string, TechtreeEntryObject> data;
    for (const auto& [id, level] : lookup) data[id].level = level;
    f("data", data);
    if (!f.IsReading()) return;
    lookup.Clear();
    for (const auto& [id, entry] : data) lookup[id] = entry.level;
}

void ShipData::Upgrades::Fields(BinaryFields& f) {
    f.Version(1);
    f(levels);
}

void ShipData::Upgrades::Fields(JsonFields& f) { f("data", levels); }

void ShipData::Fragments::Fields(BinaryFields& f) {
    f.Version(1);
    f(fragments);
}

void ShipData::Fragments::Fields(JsonFields& f) { f("data", fragments); }

ShipColorStyle ShipData::Config::GetAssignedStyle(ShipPartType type) const {
    // The player's choice comes first, then the configured default, and yellow if the hook isn't
    // set or finds nothing.
    if (const ShipColorStyle* style = assignedStyles.Find(type)) return *style;
    const auto standard = FindDefaultStyle ? FindDefaultStyle() : std::nullopt;
    return standard.value_or(ShipColorStyle::Yellow);
}

void ShipData::Config::Fields(BinaryFields& f) {
    f.Version(1);
    f(assignedParts, assignedStyles);
}

void ShipData::Config::Fields(JsonFields& f) {
    f.Data("parts", assignedParts);
    f.Data("styles", assignedStyles);
}

void ShipData::Techs::AssignTech(int slot, const std::string& id) {
    // Clearing keeps the slot's entry and stores the marker in it. GetAssignedTech turns both the
    // marker and a missing entry into null, so callers can't tell them apart.
    assignedTechs[slot] = id.empty() ? kNoTech : id;
}

const std::string* ShipData::Techs::GetAssignedTech(int slot) const {
    const std::string* id = assignedTechs.Find(slot);
    return id && *id != kNoTech ? id : nullptr;
}

void ShipData::Techs::Fields(BinaryFields& f) {
    f.Version(1);
    f(assignedTechs);
}

void ShipData::Techs::Fields(JsonFields& f) { f.Numbered("data", assignedTechs); }

void ShipData::Markers::MarkShipPartSeen(const std::string& id, int tier) {
    int32_t& seen = markedShipParts[id];
    // Seeing a lower tier later must not lower the mark: after tier 3, marking tier 2 leaves 3,
    // and HasSeenShipPart is true up to 3 and false for 4.
    seen = std::max(seen, tier);
}

bool ShipData::Markers::HasSeenShipPart(const std::string& id, int tier) const {
    const int32_t* seen = markedShipParts.Find(id);
    return seen && *seen >= tier;
}

void ShipData::Markers::Fields(BinaryFields& f) {
    f.Version(1);
    f(markedShipParts);
    markedTechs.Field(f, "tech");
}

void ShipData::Markers::Fields(JsonFields& f) {
    f.Data("parts", markedShipParts);
    markedTechs.Field(f, "tech");
}

void ShipData::Boosts::ReduceTemporaryBoostTime(double time) {
    // The remaining boosts go into a new map, so nothing is removed from the old one while the
    // loop runs over it. With a time of 30, a boost of 45 seconds keeps 15, and one of exactly 30
    // is gone.
    OrderedMap<TemporaryBoostType, double> left;
    for (const auto& [type, seconds] : temporaryBoosts)
        if (seconds > time) left[type] = seconds - time;
    temporaryBoosts = std::move(left);
}

void ShipData::Boosts::Fields(BinaryFields& f) {
    const int version = f.Version(2);
    f(permanentBoosts, temporaryBoosts, BountyRushCount);
    // A version 1 record ends before this field, so the check keeps the reading in step with what
    // was stored.
    if (version >= 2) f(premiumBoosts);
}

void ShipData::Boosts::Fields(JsonFields& f) {
    f.Data("permanent", permanentBoosts);
    f.Data("temporary", temporaryBoosts);
    f("bountyRushCount", BountyRushCount);
    f.Data("premium", premiumBoosts);
}

void ShipData::Fields(BinaryFields& f) {
    const int version = f.Version(2);
    f(upgrades, fragments, config, techs, markers, boosts);
    if (version >= 2) f(techtree);
}

void ShipData::Fields(JsonFields& f) {
    f("upgrades", upgrades), f("fragments", fragments), f("config", config), f("techs", techs);
    f("markers", markers), f("boost", boosts), f("techtree", techtree);
}

}  // namespace velmora::transaction::db
