#pragma once

// Updates all shots in each frame: the player's with the normal game time, those of enemies with the time for
// enemies, which can be slower.

#include <vector>

#include "combat/projectiles/IProjectile.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

class ProjectileManager : public SingleComponent<ProjectileManager, Lifespan::Scene> {
public:
    static constexpr const char* kObjectName = "ProjectileManager";

    void Register(IProjectile& projectile);
    void Unregister(IProjectile& projectile);
    /// Shots in flight continue, but do no damage any more.
    void DisarmAll();
    /// Returns all shots to their pools.
    void KillAll();

    void OnUpdate() override;

private:
    using Projectiles = std::vector<engine::Ref<IProjectile>>;
    static void Update(Projectiles& projectiles, float seconds);
    Projectiles All() const;

    Projectiles knownObjects;       // the player's
    Projectiles knownEnemyObjects;  // those of enemies
};

}  // namespace velmora
