/*
 * Loads the balancing curves and enemy groups once, then answers each question from them on
 * demand. A number takes its path through GetBalancing, which picks the curve, and
 * GetGenericBalancing, which evaluates it at a sector; the named getters then apply factors from
 * GlobalConfig or the player's test group. Conditions are evaluated anew on each call, so an
 * answer can change while the game runs. Before InitCo has finished, missing curves give 0 and
 * missing groups mean no bosses.
 */
#include "rules/SectorBalancing.h"

#include <algorithm>
#include <cmath>

#include "core/config/AsyncConfigLoader.h"
#include "core/config/GlobalConfig.h"
#include "core/config/level/EnemyGroupsConfig.h"
#include "engine/Numbers.h"
#include "rules/GameContext.h"

namespace velmora::balancing {

SectorBalancing::SectorBalancing() = default;
SectorBalancing::~SectorBalancing() = default;

engine::Routine SectorBalancing::InitCo() {
    AsyncConfigLoader<SectorBalancingConfig> curves;
    co_await curves.LoadCo();
    // Clearing waits until the loading is done, and nothing suspends before the refill, so no
    // other routine sees half a list. The order of the found configs is kept, since GetBalancing
    // takes the first match.
    for (auto& configs : balancingConfigs) configs.clear();
    for (const auto& config : curves.Found())
        if (const auto type = static_cast<size_t>(config->BalancingType); type < kTypes)
            balancingConfigs[type].push_back(config);

    AsyncConfigLoader<EnemyGroupsConfig> groups;
    co_await groups.LoadCo();
    enemyGroups.clear();
    for (const auto& config : groups.Found()) enemyGroups.push_back(config);
}

const SectorBalancingConfig* SectorBalancing::GetBalancing(SectorBalancingType type) const {
    // Guards the array index; a negative type would become a huge size_t and is caught as well.
    if (static_cast<size_t>(type) >= kTypes) return nullptr;
    const SectorBalancingConfig* fallback = nullptr;
    for (const auto& config : balancingConfigs[static_cast<size_t>(type)]) {
        if (config->Conditions.Evaluate()) return config.get();
        // The search goes on after a default, because a later curve whose conditions hold still
        // wins. Among several defaults the last one counts.
        if (config->Default) fallback = config.get();
    }
    return fallback;
}

const BalancingFormula* SectorBalancing::GetGenericBalancing(SectorBalancingType type) const {
    const SectorBalancingConfig* config = GetBalancing(type);
    return config ? &config->Balancing : nullptr;
}

double SectorBalancing::GetGenericBalancing(SectorBalancingType type, int value) const {
    const BalancingFormula* formula = GetGenericBalancing(type);
    return formula ? formula->CalculateValue(value) : 0;
}

int SectorBalancing::GetEnemyCountForSector(int sector) const {
    return engine::ToInteger<int>(GetGenericBalancing(SectorBalancingType::EnemyCount, sector));
}

double SectorBalancing::GetEnemyHealth(int sector) const {
    // Ordinary enemies follow the boss curve five sectors behind: sector 12 reads it at 7, and
    // sectors 1 to 6 all read it at 1.
    return GetGenericBalancing(SectorBalancingType::BossHealth, std::max(1, sector - 5)) *
           GlobalConfig::Instance().SectorConfig.LevelHealthFactor;
}

// The curve gives the credits of the whole sector, shared out among its enemies: 100 credits and 4
// enemies make 25 each. The test for 0 avoids a division by zero when there is no count.
double SectorBalancing::GetEnemyCredits(int sector) const {
    const int enemies = GetEnemyCountForSector(sector);
    return enemies > 0 ? GetGenericBalancing(SectorBalancingType::EnemyCredits, sector) / enemies : 0;
}

double SectorBalancing::GetEnemyDPS(int sector) const {
    return GetGenericBalancing(SectorBalancingType::BossDPS, sector) *
           GlobalConfig::Instance().SectorConfig.LevelDPSFactor;
}

double SectorBalancing::GetEnemyDamage(int sector) const {
    return GetGenericBalancing(SectorBalancingType::BossDPS, sector) *
           GlobalConfig::Instance().SectorConfig.LevelDamageFactor;
}

double SectorBalancing::GetBossDPS(int sector) const {
    const std::string& group = GameContext::Instance().ABGroup();
    const bool isEasy = group == "tutorial_v13_test_easy" || group == "tutorial_v14_test_easy";
    return GetGenericBalancing(SectorBalancingType::BossDPS, sector) * (isEasy ? 0.25 : 1);
}

double SectorBalancing::GetBossHealth(int sector) const {
    const double health = GetGenericBalancing(SectorBalancingType::BossHealth, sector);
    const std::string& group = GameContext::Instance().ABGroup();
    // Outside these two groups the curve counts unchanged. Inside them, the factor grows evenly
    // with the sector: at sector 50 it is 0.2 + 0.8 * 0.5 = 0.6.
    if (group != "gameplay_v11_test" && group != "gameplay_v11_test_buttons") return health;
    // The first bosses have a fifth of that health, those from sector 100 on all of it.
    return health * std::lerp(0.2f, 1.0f, std::clamp(static_cast<float>(sector) / 100, 0.0f, 1.0f));
}

double SectorBalancing::GetBossCredits(int sector) const {
    return GetEnemyCredits(sector) * GlobalConfig::Instance().SectorConfig.BossRewardFactor;
}

double SectorBalancing::GetBossDarkMatter(int sector) const {
    const EnemyGroupsConfig* way = EnemyGroups();
    const BalancingFormula* darkMatter = GetGenericBalancing(SectorBalancingType::DarkMatter);
    if (!way || !darkMatter || !way->HasBoss(sector)) return 0;
    double sum = 0;
    // Counts down from the boss's own sector and stops before the previous boss or at 0. With
    // bosses in 10 and 20, sector 20 sums up 20 to 11; sector 10 belongs to the earlier boss.
    do sum += darkMatter->CalculateValue(sector--);
    while (sector > 0 && !way->HasBoss(sector));
    return sum;
}

bool SectorBalancing::HasBoss(int sector) const {
    const EnemyGroupsConfig* way = EnemyGroups();
    return way && way->HasBoss(sector);
}

int SectorBalancing::GetNextBossSector(int sector) const {
    constexpr int ahead = 9;
    // The given sector itself is left out: from 10 it looks at 11 to 19.
    for (int next = sector + 1; next <= sector + ahead; ++next)
        if (HasBoss(next)) return next;
    return 0;
}

// The first groups whose conditions hold count. Unlike the curves, there is no default to fall
// back on, so callers must expect null.
const EnemyGroupsConfig* SectorBalancing::EnemyGroups() const {
    for (const auto& groups : enemyGroups)
        if (groups->Conditions.Evaluate()) return groups.get();
    return nullptr;
}

}  // namespace velmora::balancing
