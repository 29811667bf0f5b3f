/*
 * Keeps the list that Enemy joins in Reset and leaves on release or fade-out, and chooses targets
 * from it. The choosing methods go through ForEachTarget, which drops destroyed, untargetable and
 * off-screen enemies and leaves the choice to a small visitor. A visitor must not add or remove
 * enemies, since the list is being iterated.
 */
#include "combat/enemies/EnemyManager.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <limits>

#include "engine/Platform.h"
#include "engine/World.h"

namespace velmora {

void EnemyManager::AddEnemy(Enemy& enemy) {
    // A second entry would double the enemy's weight in GetRandomEnemy.
    const bool isKnown = std::any_of(enemies.begin(), enemies.end(),
                                     [&](const Entry& entry) { return entry.enemy == &enemy; });
    if (!isKnown) enemies.push_back({&enemy});
}

void EnemyManager::RemoveEnemy(Enemy& enemy) {
    std::erase_if(enemies, [&](const Entry& entry) { return entry.enemy == &enemy; });
}

void EnemyManager::Look(Entry& entry) {
    const uint64_t frame = engine::World::Current().FrameNumber();
    const uint32_t moves = entry.enemy->Owner().MoveCount();
    // Both must match: the camera may have moved since another frame, and the enemy may have moved
    // within this one.
    if (entry.frame == frame && entry.moves == moves) return;
    entry.frame = frame;
    entry.moves = moves;
    entry.position = entry.enemy->Position();
    const engine::Camera* camera = cachedCamera.Main();
    entry.visible = camera && util::GameUtil::IsVisible(*camera, entry.position);
}

template <class Visit>
void EnemyManager::ForEachTarget(Visit&& visit) {
    for (Entry& entry : enemies) {
        Enemy* enemy = entry.enemy.Get();
        if (!enemy || !enemy->IsPlayerTargetable()) continue;
        Look(entry);
        if (entry.visible) visit(*enemy, entry.position);
    }
}

Enemy* EnemyManager::GetNearestEnemy(const engine::vec3& point) {
    Enemy* nearest = nullptr;
    float least = std::numeric_limits<float>::max();
    ForEachTarget([&](Enemy& enemy, const engine::vec3& position) {
        const engine::vec3 way = position - point;
        // Squared distances keep the order of the true ones, 9 before 16 for 3 before 4, without a
        // square root.
        const float distance = glm::dot(way, way);
        if (distance >= least || !enemy.IsSelectable()) return;
        nearest = &enemy;
        least = distance;
    });
    return nearest ? nearest : GetEnemyWithMostHealth();
}

Enemy* EnemyManager::GetEnemyWithMostHealth() {
    Enemy* pick = nullptr;
    ForEachTarget([&](Enemy& enemy, const engine::vec3&) {
        // With healths of -5, 20 and 8 this ends on the third; the first stays only if no later
        // one has health left.
        if (!pick || enemy.Destructible().UnclampedHealth() > 0) pick = &enemy;
    });
    return pick;
}

Enemy* EnemyManager::GetRandomEnemy() {
    Enemy* pick = nullptr;
    int count = 0;
    ForEachTarget([&](Enemy& enemy, const engine::vec3&) { count += enemy.IsSelectable(); });
    int chosen = count > 0 ? engine::TheRandom().Int(0, count) : -1;
    ForEachTarget([&](Enemy& enemy, const engine::vec3&) {
        // Counts down over selectable enemies alone: a chosen 1 passes the first and takes the
        // second. From -1 it never meets 0, so the result is null.
        if (enemy.IsSelectable() && chosen-- == 0) pick = &enemy;
    });
    return pick;
}

std::vector<Enemy*> EnemyManager::GetAll() const {
    std::vector<Enemy*> all;
    for (const Entry& entry : enemies)
        if (entry.enemy && entry.enemy->IsPlayerTargetable()) all.push_back(entry.enemy.Get());
    return all;
}

Enemy* EnemyManager::GetByName(std::string_view name) const {
    for (const Entry& entry : enemies)
        if (entry.enemy && entry.enemy->Owner().Name() == name) return entry.enemy.Get();
    return nullptr;
}

}  // namespace velmora
