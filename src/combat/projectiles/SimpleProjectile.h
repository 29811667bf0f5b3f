#pragma once

// A shot that flies straight on and hits the first thing that it touches.

#include "combat/projectiles/Projectile.h"

namespace velmora {

class SimpleProjectile : public Projectile {
public:
    void Update_internal(float seconds) override;
    void OnContact(engine::Collider& own, engine::Collider& other) override;
};

}  // namespace velmora
