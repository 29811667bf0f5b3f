#pragma once

// Moves all shots on: the player's on his time, those of enemies on theirs.

#include <vector>

#include "combat/projectiles/IProjectile.h"
#include "core/scene/SingleComponent.h"

namespace velmora {

class ProjectileManager : public SingleComponent<ProjectileManager, Lifespan::Scene> {
public:
    static constexpr const char* kObjectName = "ProjectileManager";

    void Register(IProjectile& projectile);
    void Unregister(IProjectile& projectile);
    /// Those in flight fly on without harming anybody.
    void DisarmAll();
    /// Gives all of them back to their pools.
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
