#pragma once

// What the target of a shot needs to know about it: the weapon's type, the type of shooter, and one random
// number for dodging, so that all damage of one shot is dodged together or not at all. Each gun keeps a
// DamageContext and gives every shot a copy.

#include <cstdint>

#include "engine/Object.h"

namespace velmora {

enum class WeaponType : int32_t { None, Projectile, Laser, Bomb, SelfDestruct, Missile };

/// The kinds of targets, which are also the kinds of shooters.
enum class DamageReceiverType : int32_t { Default, EliteBoss, Player };

class DamageContext {
public:
    DamageContext(WeaponType type = WeaponType::None) : DamageType(type) {}

    /// For an ability of the player: all hits of one use share it.
    static DamageContext OfPlayer(WeaponType type);

    WeaponType DamageType;
    DamageReceiverType DamageSource = DamageReceiverType::Default;
    float rng_val = 0;

    /// Call before each shot: sets the shooter's type from the gun's object and draws a new random number.
    void Aim(const engine::Object& gun);
    void UpdateRNG();
    bool CheckRNG(float val) const { return val >= rng_val; }
};

}  // namespace velmora
