/*
 * Reads and writes another player's profile, cleaning the name on the way in and replacing missing
 * ship parts by default ones.
 */
#include "online/friends/SearchUserEntry.h"

#include <algorithm>

#include "engine/Utf8.h"
#include "rules/ShipPartManager.h"

namespace velmora {

std::string PlayerNameFrom(const std::string& written) {
    std::string name = engine::FirstUtf16Units(written, kLongestPlayerName);
    // Turns "Ann\nLee" into "Ann Lee". Where char is signed, the bytes of non-ASCII letters are
    // negative, and the first test spares them.
    std::ranges::replace_if(
        name, [](char letter) { return letter >= 0 && letter < ' '; }, ' ');
    return name;
}

void SearchUserEntry::Fields(transaction::db::JsonFields& f) {
    f("userId", userId), f("highestSector", highestSector), f("power", power), f("fbId", fbId);
    f("name", name), f("lastLogin", lastLogin);
    f("shipUpgrades", shipUpgrades), f("shipTechs", shipTechs), f("shipBoosts", shipBoosts);
    f("shipParts", shipParts), f("shipFragments", shipFragments), f("shipStyles", shipStyles);
    if (f.IsReading()) name = PlayerNameFrom(name);
}

std::string SearchUserEntry::GetShipPart(ShipPartType type) const {
    const std::string* part = shipParts.Find(type);
    // An empty id counts as no choice.
    return part && !part->empty() ? *part : ShipPartManager::Instance().GetDefaultPartId(type);
}

}  // namespace velmora
