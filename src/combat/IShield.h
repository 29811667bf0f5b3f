#pragma once

// Absorbs damage before the hull takes any. A Destructible with a shield, the player's or an enemy's, passes
// every hit to it first.

#include "engine/Callback.h"

namespace engine {
class Collider;
}

namespace velmora {

class IShield {
public:
    virtual ~IShield() = default;

    engine::Event<IShield&> CapacityUsed;

    /// The collider that shots must touch while the shield is up.
    virtual engine::Collider* GetCollider() const = 0;
    /// Sets the capacity of an enemy's shield, a fraction of its owner's maximum health.
    virtual void SetCapacityByHealth(double health) = 0;
    /// From 1 down to 0.
    virtual float CapacityPercentage() const = 0;
    /// Returns the damage that passes through the shield: 0 when it absorbs everything.
    virtual double UseCapacity(double damage) = 0;
    /// The same result without reducing the capacity.
    virtual double TestUseCapacity(double damage) const = 0;
};

}  // namespace velmora
