#pragma once

// A shot in flight. The ProjectileManager updates it.

#include "engine/Object.h"

namespace velmora {

class IProjectile {
public:
    virtual ~IProjectile() = default;
    /// The shot flies on, but does no damage any more.
    virtual void Disarm() = 0;
    /// Called in each frame with the time passed for the player's or for the enemies' shots.
    virtual void Update_internal(float seconds) = 0;
    virtual engine::Object& GetSceneObject() const = 0;
};

}  // namespace velmora
