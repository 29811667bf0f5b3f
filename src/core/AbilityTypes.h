#pragma once

// The abilities of the player's ship.

#include <cstdint>

namespace velmora {

/// Savegames of the first versions hold these numbers, so they never change.
enum class ShipAbilityType : int32_t {
    Bomb_Bomb,
    Laser_IonStorm,
    Shield_Absorb,
    Bomb_Burst,
    Bomb_Seeker,
    Bomb_Shredder,
    Laser_Beam,
    Laser_Gatling,
    Laser_Collateral,
    Shield_Deflect,
    Shield_Fast,
    Shield_Decoy,
    Laser_Drones,
    Projectile_Vampire_Blast,
    Bomb_Nightmare_Pulse,
    Bomb_Apocalypse_Canon,
    Modifier_Crystalization_Device,
    Shield_EMP_Shield,
    Laser_Defragmenter,
    Passive_Reset_Cooldown,
};

enum class AbilityCategory : int32_t { Other, Shield };
/// Aliased as `AbilityManager::AbilityState`.
enum class AbilityState : int32_t { Available, Active, Cooldown };

}  // namespace velmora
