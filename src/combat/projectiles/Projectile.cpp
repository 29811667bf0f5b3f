/*
 * Handles what all shots share between leaving their pool and returning to it. Reset adds the shot
 * to the ProjectileManager, which then updates it, and its release removes it again. Derived
 * classes move the shot and call Burst when it hits.
 */
#include "combat/projectiles/Projectile.h"

#include "combat/Destructible.h"
#include "combat/projectiles/ProjectileManager.h"
#include "core/pools/PooledObjectManager.h"

namespace velmora {

void Projectile::OnActivate() { SoundList.PlayRandomSound(Get<engine::AudioSource>()); }

void Projectile::Reset() {
    // Damage, speed and context keep the values of the last flight until the gun sets them.
    isCriticalHit = disarmed = false;
    ProjectileManager::Instance().Register(*this);
}

void Projectile::onObjectReleased(engine::Object&) { ProjectileManager::Instance().Unregister(*this); }

std::vector<PrefetchInfo> Projectile::RequiredPrefetchables() const {
    return {{MissileTrail, 1}, {OnHitExplosion, 1}};
}

bool Projectile::IsLost() {
    const engine::Camera* main = camera.Main();
    // Without a main camera no shot counts as lost.
    return main && util::GameUtil::IsOutOfScreenDestroyable(*main, Owner().Position());
}

void Projectile::Release() { PooledObjectManager::Instance().ReleaseObject(Owner()); }

void Projectile::Burst(engine::Collider& touched, bool reducesFutureDamage) {
    // Copies, since another gun may take the shot from its pool and change these within the calls below.
    const bool isHarmless = disarmed, isCrit = isCriticalHit;
    const double amount = damage;
    const DamageContext context = damageContext;
    const engine::vec3 position = Owner().Position();
    const engine::quat rotation = Owner().Rotation();
    Release();
    // A disarmed shot still disappears on contact, but without damage or explosion.
    if (isHarmless) return;

    // The collider may belong to a child of the object that takes the damage. The explosion
    // appears even if nothing there can be damaged.
    if (auto* hit = touched.Owner().GetInParents<IDamageable>()) {
        OnHit(*hit, amount, context);
        hit->AddDamage(amount, context, reducesFutureDamage, isCrit);
    }
    if (OnHitExplosion) PooledObjectManager::Instance().GetObject(OnHitExplosion, position, rotation);
}

void Projectile::Check(std::vector<std::string>& complaints) const {
    if (!Owner().GetInChildren<engine::Collider>(true))
        complaints.push_back("Projectile has no collider attached!");
    if (Owner().Layer() != engine::Layers::Id("Projectile") &&
        Owner().Layer() != engine::Layers::Id("EnemyProjectile"))
        complaints.push_back("Projectile has to be in Layer Projectile or in Layer EnemyProjectile!");
}

}  // namespace velmora
