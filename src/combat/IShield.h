#pragma once

// Takes the damage before the hull does. The player's shields and those of enemies stand in front of a
// Destructible, which asks them at every hit.

#include "engine/Callback.h"

namespace engine {
class Collider;
}

namespace velmora {

class IShield {
public:
    virtual ~IShield() = default;

    engine::Event<IShield&> CapacityUsed;

    /// What shots have to touch while the shield is up.
    virtual engine::Collider* GetCollider() const = 0;
    /// It is as strong as a part of its owner's health.
    virtual void SetCapacityByHealth(double health) = 0;
    /// From 1 down to 0.
    virtual float CapacityPercentage() const = 0;
    /// Answers what passes through: 0 when it takes everything.
    virtual double UseCapacity(double damage) = 0;
    /// The same without using anything up.
    virtual double TestUseCapacity(double damage) const = 0;
};

}  // namespace velmora
