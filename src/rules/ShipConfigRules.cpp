// Functions of the ability and research configuration that need the player's data and boosts. They are
// declared in core, but defined here, since core doesn't depend on those.

#include <algorithm>

#include "core/config/research/TechtreeEntryConfig.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"
#include "rules/BoostHelper.h"

namespace velmora {

using transaction::db::Inventory;
using transaction::db::ShipData;
using transaction::db::Statistics;

float PlayerShipAbilityConfig::GetCooldown() const {
    // Boosts act on the configured Cooldown, each ability with its own query. An ability type
    // without a case below keeps the plain value.
    const auto boosted = [this](BoostQueryType query) {
        return static_cast<float>(BoostHelper::CalculateBoostedValue(Cooldown, query));
    };
    switch (Type) {
        case ShipAbilityType::Laser_Beam:
            return boosted(BoostQueryType::LaserbeamCooldown);
        case ShipAbilityType::Laser_Drones:
            return boosted(BoostQueryType::LaserDronesCooldown);
        case ShipAbilityType::Shield_Deflect:
            return boosted(BoostQueryType::DeflectCooldown);
        default:
            return Cooldown;
    }
}

bool PlayerShipAbilityConfig::IsUnlocked(const Statistics& statistics, const ShipData& shipData) const {
    switch (UnlockType) {
        case TechUnlockTypes::Sector:
            return UnlockSector < statistics.progress.HighestSector();
        case TechUnlockTypes::Techtree:
            // Level 1 of the linked entry is enough. Without a linked entry the ability stays
            // locked.
            return TechtreeEntry && TechtreeEntry->GetLevel(shipData) > 0;
    }
    return false;
}

int32_t TechtreeEntryConfig::GetLevel(const ShipData& shipData) const {
    return shipData.techtree.GetLevel(Id);
}

// Returns the first parent that is below its needed level, or null when all are met. A requirement
// without a parent counts as missing, so Parent can be null in the result. The pointer leads into
// Parents and is valid only as long as this level is.
const TechtreeParentsEntry* TechtreeLevel::MissingParent(const ShipData& shipData) const {
    const auto missing = std::ranges::find_if(Parents, [&](const TechtreeParentsEntry& needed) {
        return !needed.Parent || needed.Parent->GetLevel(shipData) < needed.Level;
    });
    return missing == Parents.end() ? nullptr : &*missing;
}

bool TechtreeEntryConfig::IsUnlocked(const ShipData& shipData) const {
    // Only the requirements of the first level count here; those of later levels are checked by
    // CanUpgrade. An entry without levels has nothing to require and counts as unlocked.
    return Levels.empty() || !Levels.front().MissingParent(shipData);
}

bool TechtreeEntryConfig::CanUpgrade(const ShipData& shipData, const Inventory& inventory) const {
    const int32_t level = GetLevel(shipData);
    if (IsMaxedLevel(level)) return true;
    // Must stay below the test for the maximum, as the last level has no next one to dereference.
    const TechtreeLevel& next = *GetLevelData(level + 1);
    const auto hasItems = [&](const TechtreeCostEntry& cost) {
        return inventory.Consumables.GetItemCount(cost.ItemType) >= cost.Amount;
    };
    // Both conditions belong to the level to be reached, not to the present one: every cost must
    // be covered by the inventory and no parent may be missing. For example, 5 held of an item
    // that costs 5 is enough.
    return std::ranges::all_of(next.Costs, hasItems) && !next.MissingParent(shipData);
}

}  // namespace velmora
