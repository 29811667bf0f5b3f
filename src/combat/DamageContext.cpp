/*
 * Fills in what a shot tells its target: who fired it, and the random number that the target
 * compares with its evasion.
 */
#include "combat/DamageContext.h"

#include "combat/enemies/Enemy.h"
#include "engine/Platform.h"

namespace velmora {

DamageContext DamageContext::OfPlayer(WeaponType type) {
    DamageContext context(type);
    context.DamageSource = DamageReceiverType::Player;
    context.UpdateRNG();
    return context;
}

void DamageContext::Aim(const engine::Object& gun) {
    const Enemy* enemy = gun.GetInParents<Enemy>();
    // The layer decides first; whether the enemy is an elite boss matters only for guns outside
    // the Player layer.
    if (gun.Layer() == engine::Layers::Id("Player"))
        DamageSource = DamageReceiverType::Player;
    else
        DamageSource =
            enemy && enemy->IsEliteBoss() ? DamageReceiverType::EliteBoss : DamageReceiverType::Default;
    UpdateRNG();
}

void DamageContext::UpdateRNG() { rng_val = engine::TheRandom().Float(); }

}  // namespace velmora
