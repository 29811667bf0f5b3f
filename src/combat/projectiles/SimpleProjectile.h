#pragma once

// Flies straight on and bursts on the first thing that it touches.

#include "combat/projectiles/Projectile.h"

namespace velmora {

class SimpleProjectile : public Projectile {
public:
    void Update_internal(float seconds) override;
    void OnContact(engine::Collider& own, engine::Collider& other) override;
};

}  // namespace velmora
