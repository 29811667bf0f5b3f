#pragma once

// What a shot says about itself to whatever it hits: its kind, who fired it, and its one throw of the dice,
// so that all damage of one shot is dodged together or not at all. Each gun keeps one and hands out copies.

#include <cstdint>

#include "engine/Object.h"

namespace velmora {

enum class WeaponType : int32_t { None, Projectile, Laser, Bomb, SelfDestruct, Missile };

/// Who can be hit, and who shoots.
enum class DamageReceiverType : int32_t { Default, EliteBoss, Player };

class DamageContext {
public:
    DamageContext(WeaponType type = WeaponType::None) : DamageType(type) {}

    /// What the player's hits of one use share.
    static DamageContext OfPlayer(WeaponType type);

    WeaponType DamageType;
    DamageReceiverType DamageSource = DamageReceiverType::Default;
    float rng_val = 0;

    /// Before each shot: who fires, and how the dice fall.
    void Aim(const engine::Object& gun);
    void UpdateRNG();
    bool CheckRNG(float val) const { return val >= rng_val; }
};

}  // namespace velmora
