/*
 * Keeps the shots in flight in two lists, so that each side can run on its own time. Shots enter
 * and leave the lists through Register and Unregister, also while an update is running.
 */
#include "combat/projectiles/ProjectileManager.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/scene/LayerUtil.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(ProjectileManager, Phase::Projectiles);

void ProjectileManager::Register(IProjectile& projectile) {
    // The layer is read only here, so a later change of layer doesn't move the shot to the other
    // list.
    const bool isEnemy = util::LayerUtil::IsEnemy(projectile.GetSceneObject());
    (isEnemy ? knownEnemyObjects : knownObjects).emplace_back(&projectile);
}

void ProjectileManager::Unregister(IProjectile& projectile) {
    std::erase(knownObjects, &projectile);
    std::erase(knownEnemyObjects, &projectile);
}

void ProjectileManager::OnUpdate() {
    Update(knownObjects, TimeManager::DeltaTime());
    Update(knownEnemyObjects, TimeManager::NonPlayerDeltaTime());
}

void ProjectileManager::Update(Projectiles& projectiles, float seconds) {
    // While time stands still, no shot is updated at all.
    if (seconds <= 0) return;
    // A shot that hits something removes itself from the list in this loop. The shot after it takes its
    // index, and is updated only in the next frame.
    for (size_t i = 0; i < projectiles.size(); ++i)
        if (const auto projectile = projectiles[i]) projectile->Update_internal(seconds);
}

ProjectileManager::Projectiles ProjectileManager::All() const {
    // A copy, because KillAll makes shots unregister themselves. In the real list, releasing the
    // first shot would move the second to its place, and the loop would skip it.
    Projectiles all = knownObjects;
    all.insert(all.end(), knownEnemyObjects.begin(), knownEnemyObjects.end());
    return all;
}

void ProjectileManager::DisarmAll() {
    for (const auto& projectile : All())
        if (projectile) projectile->Disarm();
}

void ProjectileManager::KillAll() {
    for (const auto& projectile : All())
        if (projectile) PooledObjectManager::Instance().ReleaseObject(projectile->GetSceneObject());
}

}  // namespace velmora
