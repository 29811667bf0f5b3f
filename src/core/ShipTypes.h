#pragma once

// What the player's ship is made of: its upgradeable properties, its parts and colours.
// The numbers are stored in the player's database and sent to the backend, so they never change.

#include <cstdint>

namespace velmora {

enum class ShipPropertyType : int32_t { MachineGun, Abilities, Missile, Hull };

/// The place on the ship that a part fits.
enum class ShipPartType : int32_t { Cockpit, Jet, Wing, Trail, MG, Missile };

enum class ShipPartRarity : int32_t { Common, Advanced, Rare, Elite, Unique };

enum class ShipColorStyle : int32_t { Black, Blue, Green, Grey, Red, Yellow, Purple };

/// What a tier of a ship part improves.
enum class ShipPartModifierType : int32_t {
    None,
    Gold,
    Hull,
    Shield,
    CritDmg,
    CritChance,
    MachineGunDmg,
    AbilityDmg,
    MissileDmg,
    LaserDmg,
    HyperDrive,
    Damage,
    AutoTapMissiles,
    MissileCount,
};

}  // namespace velmora
