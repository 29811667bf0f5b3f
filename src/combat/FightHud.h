#pragma once

// What the fight shows above itself for a moment: how much a hit took, what a kill paid, how much health an
// enemy has left. The interface lies above this room and implements it; a fight without one goes on unseen.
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
    /// Follows the enemy until it goes back to its pool.
    virtual void AddEnemyHealthBar(Enemy& enemy) = 0;

    // On the screen
    virtual void AddTapEffect(engine::vec2 pixel) = 0;
    virtual void AddTargetMarker(engine::Object& marker) = 0;
};

}  // namespace velmora
