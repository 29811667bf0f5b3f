#pragma once

// Tells friend from foe by the layer that an object lies on.

#include "engine/Object.h"

namespace velmora::util::LayerUtil {

/// An enemy or one of its shots.
inline bool IsEnemy(const engine::Object& object) {
    return object.Layer() == engine::Layers::Id("Enemy") ||
           object.Layer() == engine::Layers::Id("EnemyProjectile");
}

}  // namespace velmora::util::LayerUtil
