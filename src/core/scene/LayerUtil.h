#pragma once

// The layers on which the game's objects lie. They decide who can hit whom, and tell friend from foe.

#include "engine/Object.h"
#include "engine/contacts/Contacts.h"

namespace velmora::util::LayerUtil {

/// Once, before anything is loaded.
inline void DefineLayers() {
    engine::Layers::Define({"Player", "Projectile", "Enemy", "EnemyProjectile", "Chest", "3d_UI",
                            "Background", "PlayerShield", "EnemyShield"});
    // Shields have layers of their own: shots burst on them, beams find the hull behind.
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
