#pragma once

// Shots that no target dodges.

#include "combat/Destructible.h"

namespace velmora {

inline DamageContext SureShot(WeaponType type = WeaponType::Projectile) {
    DamageContext shot(type);
    shot.rng_val = 1;
    return shot;
}
inline void Hit(Destructible& target, double damage) { target.AddDamage(damage, SureShot(), false, false); }

}  // namespace velmora
