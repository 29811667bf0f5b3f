#pragma once

// The numbers of a sector: how many enemies it has, their health, damage and credits, whether a boss waits at
// its end, and how strong he is. Each number is a curve by sector. There can be several curves for one
// number; the first whose conditions hold counts, so a later part of the game can have its own.

#include <array>
#include <memory>
#include <vector>

#include "core/config/level/SectorBalancingConfig.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {
class EnemyGroupsConfig;
}

namespace velmora::balancing {

class SectorBalancing : public Manager<SectorBalancing> {
public:
    SectorBalancing();
    ~SectorBalancing() override;
    engine::Routine InitCo();

    /// The first curve of that kind whose conditions hold, or else the default one. None when there is
    /// neither.
    const SectorBalancingConfig* GetBalancing(SectorBalancingType type) const;
    const BalancingFormula* GetGenericBalancing(SectorBalancingType type) const;
    /// 0 when no curve of that kind fits.
    double GetGenericBalancing(SectorBalancingType type, int value) const;

    int GetEnemyCountForSector(int sector) const;
    double GetEnemyHealth(int sector) const;
    double GetEnemyCredits(int sector) const;  // for each enemy
    double GetEnemyDPS(int sector) const;      // the most that all enemies together may do
    double GetEnemyDamage(int sector) const;   // of one shot from each of an enemy's guns, together
    double GetBossDPS(int sector) const;
    double GetBossHealth(int sector) const;
    double GetBossCredits(int sector) const;
    /// A boss holds that of his own sector and of all sectors since the boss before him.
    double GetBossDarkMatter(int sector) const;

    bool HasBoss(int sector) const;
    /// Among the next nine sectors; 0 when none of them has one.
    int GetNextBossSector(int sector) const;
    /// The sequence of waves and bosses for this player; null before it is loaded.
    const EnemyGroupsConfig* EnemyGroups() const;

private:
    static constexpr size_t kTypes = static_cast<size_t>(SectorBalancingType::MissileStormCount) + 1;

    std::array<std::vector<std::shared_ptr<const SectorBalancingConfig>>, kTypes> balancingConfigs;
    std::vector<std::shared_ptr<const EnemyGroupsConfig>> enemyGroups;
};

}  // namespace velmora::balancing
