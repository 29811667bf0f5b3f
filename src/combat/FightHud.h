#pragma once

// Short-lived texts and markers over the fight: a hit's damage, the credits for a kill, an enemy's health
// bar. Implemented in src/screens, which combat code must not include. Current is null in scenes without a
// HUD.
//
//     if (FightHud::Current) FightHud::Current->AddDamageText(place, damage, isCrit);

#include "engine/Object.h"

namespace velmora {

class Enemy;

class FightHud {
public:
    virtual ~FightHud() = default;
    static inline engine::Ref<FightHud> Current;

    // At a place in the world
    virtual void AddDamageText(const engine::vec3& place, double value, bool isCrit) = 0;
    virtual void AddHealText(const engine::vec3& place, double value) = 0;
    virtual void AddDodgeText(const engine::vec3& place) = 0;
    virtual void AddCreditText(const engine::vec3& place, double value) = 0;
    virtual void ShowCollectChestEffect(const engine::vec3& place) = 0;
    /// The bar follows the enemy until the enemy returns to its pool.
    virtual void AddEnemyHealthBar(Enemy& enemy) = 0;

    // On the screen
    virtual void AddTapEffect(engine::vec2 pixel) = 0;
    virtual void AddTargetMarker(engine::Object& marker) = 0;
};

}  // namespace velmora
