/*
 * Fires at most one bullet per frame, each turned further by an equal share of the circle, and
 * ends after Rounds times Bullets shots.
 */
#include "combat/abilities/BulletSwirl.h"

#include "combat/projectiles/SimpleProjectile.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(BulletSwirl, Phase::Ships);

void BulletSwirl::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Projectile));
    f(FIELDS(Rounds, Bullets, BurstDelay, Speed));
}

void BulletSwirl::Begin() {
    AttachToShip();
    timeElapsed = 0;
    bulletCount = 0;
}

void BulletSwirl::OnUpdate() {
    timeElapsed += TimeManager::DeltaTime();
    if (timeElapsed < BurstDelay) return;
    // Subtracting instead of setting 0 carries the surplus time over to the next bullet, which
    // keeps the average rate.
    timeElapsed -= BurstDelay;
    FireBullet();
    if (++bulletCount >= Rounds * Bullets) End();
}

void BulletSwirl::FireBullet() {
    // With 12 bullets the step is 30 degrees: bullet 0 flies at -180, bullet 6 at 0, and bullet 12
    // opens the next round at 180, the same direction as bullet 0.
    const float angle = 360.0f / static_cast<float>(Bullets) * static_cast<float>(bulletCount) - 180;
    auto* bullet = PooledObjectManager::Instance().GetObject<SimpleProjectile>(
        Projectile, Owner().Position(), engine::FromEuler({0, angle, 0}));
    if (!bullet) return;
    bullet->SetDamage(damage);
    bullet->SetSpeed(Speed);
}

}  // namespace velmora
