/*
 * Reads and writes another player's entry as JSON, and fills gaps in the ship's parts with
 * defaults.
 */
#include "online/SearchUserEntry.h"

#include "rules/ShipPartManager.h"

namespace velmora {

// Only userId is required; the other fields may be missing from an entry.
void SearchUserEntry::Fields(transaction::db::JsonFields& f) {
    f.Required("userId", userId), f("highestSector", highestSector), f("power", power), f("fbId", fbId);
    f("name", name), f("lastLogin", lastLogin);
    f("shipUpgrades", shipUpgrades), f("shipTechs", shipTechs), f("shipBoosts", shipBoosts);
    f("shipParts", shipParts), f("shipFragments", shipFragments), f("shipStyles", shipStyles);
}

std::string SearchUserEntry::GetShipPart(ShipPartType type) const {
    const std::string* part = shipParts.Find(type);
    // A missing part and an empty id are treated alike: both give the default part of that type.
    return part && !part->empty() ? *part : ShipPartManager::Instance().GetDefaultPartId(type);
}

}  // namespace velmora
