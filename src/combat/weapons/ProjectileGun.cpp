/*
 * Takes shots from the pool and gives each its damage, speed, first stretch of path and target. An
 * enemy's gun aims at the player. The player's guns announce their damage to the target in
 * advance, so that PickTarget can pass over one that shots in flight will destroy.
 */
#include "combat/weapons/ProjectileGun.h"

#include "combat/FireGate.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/projectiles/MissileProjectile.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/graphics/ParticleSystem.h"

namespace velmora {

void ProjectileGun::Fire(const Shot& shot) {
    // Asked before the critical roll, so the gate sees the plain damage.
    if (TargetsPlayer() && !FireGate::Pass(damage)) return;
    const engine::vec3 place = shot.muzzle.Position();
    auto* projectile =
        PooledObjectManager::Instance().GetObject<MissileProjectile>(shot.projectile, place, shot.rotation);
    if (!projectile) return;
    if (auto* flash = shot.muzzle.Get<engine::ParticleSystem>()) flash->Play();

    // Rolled once, so the shot and the damage announced to its target agree.
    const CritStats::Hit hit = crit.Roll(damage);
    damageContext.Aim(Owner());
    projectile->SetDamage(hit.damage, hit.isCrit);
    projectile->SetSpeed(shot.speed);
    projectile->SetStartPath({place, place + shot.firstWay});
    projectile->SetDamageContext(damageContext);
    projectile->SetSearchNewTarget(shot.mayFindOthers);
    if (TargetsPlayer()) {
        if (Destructible::Player) projectile->SetTarget(*Destructible::Player, false);
    } else if (Destructible* target = PickTarget()) {
        target->AddFutureDamage(hit.damage, damageContext);
        projectile->SetTarget(*target, shot.mayFindOthers);
    }
}

Destructible* ProjectileGun::PickTarget() {
    if (nextTarget && !nextTarget->IsTargetable()) nextTarget = nullptr;
    if (nextTarget) return nextTarget.Get();
    // Looked up anew for each shot and not kept as nextTarget.
    Enemy* nearest = EnemyManager::Instance().GetNearestEnemy(Owner().Position());
    return nearest ? &nearest->Destructible() : nullptr;
}

}  // namespace velmora
