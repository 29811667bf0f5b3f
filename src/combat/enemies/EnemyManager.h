#pragma once

// Knows all enemies in the fight, and picks targets for the player's guns. Most of them want one that the
// player sees, may be aimed at, and isn't as good as dead.

#include <string_view>
#include <vector>

#include "combat/enemies/Enemy.h"
#include "core/scene/CachedCamera.h"

namespace velmora {

class EnemyManager {
public:
    static EnemyManager& Instance() {
        static EnemyManager manager;
        return manager;
    }

    void AddEnemy(Enemy& enemy);
    void RemoveEnemy(Enemy& enemy);
    void Reset() { enemies.clear(); }

    // Each of these answers none when there is no such enemy.

    /// When none is worth a shot, one that is seen at least.
    Enemy* GetNearestEnemy(const engine::vec3& point);
    /// One that still has health left, if there is any; not really the one with the most.
    Enemy* GetEnemyWithMostHealth();
    Enemy* GetRandomEnemy();
    Enemy* GetByName(std::string_view name) const;

    /// All that may be aimed at, also those that nobody sees.
    std::vector<Enemy*> GetAll() const;

private:
    struct Entry {
        engine::Ref<Enemy> enemy;
        // Hundreds of shots ask where the same few enemies are, so each is projected once a frame.
        uint64_t frame = 0;
        uint32_t moves = 0;
        bool visible = false;
        engine::vec3 position{0};
    };
    /// Calls visit with each enemy that may be aimed at and is on the screen.
    template <class Visit>
    void ForEachTarget(Visit&& visit);
    void Look(Entry& entry);

    std::vector<Entry> enemies;  // in the order in which they came
    util::CachedCamera cachedCamera;
};

}  // namespace velmora
