#pragma once

// The bosses that are in the fight now. Scripts that command "the boss" mean all of them.

#include <vector>

#include "combat/enemies/Enemy.h"
#include "rules/Manager.h"

namespace velmora {

class BossContext : public Manager<BossContext> {
public:
    const std::vector<engine::Ref<Enemy>>& Bosses() const { return bosses; }
    void AddEnemy(Enemy& boss) {
        std::erase(bosses, nullptr);  // destroyed with their scene
        bosses.emplace_back(&boss);
    }
    void RemoveEnemy(Enemy& boss) { std::erase(bosses, &boss); }

private:
    std::vector<engine::Ref<Enemy>> bosses;
};

}  // namespace velmora
