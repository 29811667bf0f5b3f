/*
 * Gathers the figures of a jump from the player's progress, the wallet and the sector balancing.
 * The dark matter bonus is looked up twice, for the current sector and for the next one where its
 * value changes.
 */
#include "rules/DimensionJumpOffer.h"

#include "engine/Numbers.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/WalletManager.h"

using velmora::balancing::SectorBalancing;
using velmora::balancing::SectorBalancingType;

namespace velmora {

DimensionJumpOffer DimensionJumpOffer::Now() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    const SectorBalancing& balancing = SectorBalancing::Instance();
    const auto bonusAt = [&](int sector) {
        return balancing.GetGenericBalancing(SectorBalancingType::DarkMatterMultiplicator, sector);
    };
    const int sector = progress.CurrentSector();
    DimensionJumpOffer jump;
    jump.CollectedDarkMatter = WalletManager::Instance().CollectedDrakMatter();
    // Counts only sectors already left: in sector 5 it checks 1 to 4, in sector 1 none.
    for (int passed = 1; passed < sector; ++passed) jump.BossCount += balancing.HasBoss(passed) ? 1 : 0;
    // NextSector starts as the current sector, so without balancing for the bonus both bonuses
    // come from the same sector.
    jump.CurrentSector = jump.NextSector = sector;
    if (const auto* bonus = balancing.GetGenericBalancing(SectorBalancingType::DarkMatterMultiplicator))
        jump.NextSector = bonus->GetNextValueChange(sector);
    jump.CurrentBonus = bonusAt(sector);
    jump.NextBonus = bonusAt(jump.NextSector);
    jump.DarkMatterAmount = jump.CollectedDarkMatter * jump.CurrentBonus;
    // The first jump always gives one missile storm.
    jump.MissileStormAmount = progress.Dimension() == 1
                                  ? 1
                                  : engine::ToInteger<int>(balancing.GetGenericBalancing(
                                        SectorBalancingType::MissileStormCount, sector));
    return jump;
}

}  // namespace velmora
