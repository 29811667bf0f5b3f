#pragma once

// What players see of each other: a name, how far that player has come, and the whole build of the ship,
// which a friend can fly.

#include <string>

#include "core/BoostTypes.h"
#include "core/OrderedMap.h"
#include "core/ShipTypes.h"
#include "gamedb/RecordFields.h"

namespace velmora {

inline constexpr int kLongestPlayerName = 30;  // in UTF-16 units

/// The name on one line, cut to the length that this game allows. Other players may have manipulated games.
std::string PlayerNameFrom(const std::string& written);

struct SearchUserEntry {
    std::string userId;
    int32_t highestSector = 0;
    float power = 0;
    std::string fbId;  // for the picture; empty without an account of a social network
    std::string name;
    int32_t lastLogin = 0;  // Unix seconds; 0 when unknown

    OrderedMap<ShipPropertyType, int32_t> shipUpgrades;
    OrderedMap<int32_t, std::string> shipTechs;  // by slot
    OrderedMap<BoostType, int32_t> shipBoosts;
    OrderedMap<ShipPartType, std::string> shipParts;
    OrderedMap<ShipPartType, int32_t> shipFragments;
    OrderedMap<ShipPartType, ShipColorStyle> shipStyles;

    void Fields(transaction::db::JsonFields& f);

    int GetUpgrade(ShipPropertyType type) const { return shipUpgrades.Get(type, 1); }
    /// The ability's id, or none.
    const std::string* GetTech(int slot) const { return shipTechs.Find(slot); }
    int GetBoost(BoostType type) const { return shipBoosts.Get(type); }
    /// Never empty: where no part was chosen, it is the standard one.
    std::string GetShipPart(ShipPartType type) const;
    int GetShipFragments(ShipPartType type) const { return shipFragments.Get(type); }
    ShipColorStyle GetShipStyle(ShipPartType type) const {
        return shipStyles.Get(type, ShipColorStyle::Yellow);
    }
};

}  // namespace velmora
