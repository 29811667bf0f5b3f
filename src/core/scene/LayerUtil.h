#pragma once

// The layers of the game's objects. They decide which objects can hit each other, and which belong to the
// enemy.

#include "engine/Object.h"
#include "engine/contacts/Contacts.h"

namespace velmora::util::LayerUtil {

/// Must be called once, before anything is loaded.
inline void DefineLayers() {
    engine::Layers::Define({"Player", "Projectile", "Enemy", "EnemyProjectile", "Chest", "3d_UI",
                            "Background", "PlayerShield", "EnemyShield"});
    // Shields have layers of their own, so that shots hit the shield, while beams can look for the hull
    // behind it.
    engine::Contacts::Define({{"Projectile", "Enemy"},
                              {"Projectile", "EnemyShield"},
                              {"EnemyProjectile", "Player"},
                              {"EnemyProjectile", "PlayerShield"}});
}

/// An enemy or one of its shots.
inline bool IsEnemy(const engine::Object& object) {
    return object.Layer() == engine::Layers::Id("Enemy") ||
           object.Layer() == engine::Layers::Id("EnemyProjectile");
}

}  // namespace velmora::util::LayerUtil
