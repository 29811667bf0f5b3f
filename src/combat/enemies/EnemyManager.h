#pragma once

// Knows all enemies in the fight and chooses targets for the player's guns: usually an enemy that is on the
// screen, may be aimed at, and won't be destroyed by shots that are already flying.

#include <string_view>
#include <vector>

#include "combat/enemies/Enemy.h"
#include "core/scene/CachedCamera.h"
#include "rules/Manager.h"

namespace velmora {

class EnemyManager : public Manager<EnemyManager> {
public:
    void AddEnemy(Enemy& enemy);
    void RemoveEnemy(Enemy& enemy);
    void Reset() { enemies.clear(); }

    // All of these return null when there is no such enemy.

    /// When flying shots will destroy all enemies, it still returns one that is on the screen.
    Enemy* GetNearestEnemy(const engine::vec3& point);
    /// Despite its name: the last enemy in the list that has health left after all flying shots, or else the
    /// first.
    Enemy* GetEnemyWithMostHealth();
    Enemy* GetRandomEnemy();
    Enemy* GetByName(std::string_view name) const;

    /// All that may be aimed at, including those outside the screen.
    std::vector<Enemy*> GetAll() const;

private:
    struct Entry {
        engine::Ref<Enemy> enemy;
        // Hundreds of shots ask for the same few enemies, so whether an enemy is on the screen is cached for
        // the frame, until the enemy moves.
        uint64_t frame = 0;
        uint32_t moves = 0;
        bool visible = false;
        engine::vec3 position{0};
    };
    /// Calls visit with each enemy that may be aimed at and is on the screen.
    template <class Visit>
    void ForEachTarget(Visit&& visit);
    void Look(Entry& entry);

    std::vector<Entry> enemies;  // in the order in which they joined the fight
    util::CachedCamera cachedCamera;
};

}  // namespace velmora
