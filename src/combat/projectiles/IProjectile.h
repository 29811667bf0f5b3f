#pragma once

// A shot in flight. The ProjectileManager moves it on.

#include "engine/Object.h"

namespace velmora {

class IProjectile {
public:
    virtual ~IProjectile() = default;
    /// It flies on, but does no harm any more.
    virtual void Disarm() = 0;
    /// Each frame, with the time of its side.
    virtual void Update_internal(float seconds) = 0;
    virtual engine::Object& GetSceneObject() const = 0;
};

}  // namespace velmora
