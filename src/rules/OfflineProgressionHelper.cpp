#include "rules/OfflineProgressionHelper.h"

#include <algorithm>
#include <cmath>

#include "rules/BoostHelper.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"

namespace velmora {

using balancing::SectorBalancing;

OfflineProgressionHelper::ShipStats OfflineProgressionHelper::getShipStats() {
    const ShipManager& ship = ShipManager::Instance();
    return {BoostHelper::CalculateBoostedValue(ship.GetShipPropertyValue(ShipPropertyType::MachineGun),
                                               BoostQueryType::MachineGunDamage),
            BoostHelper::CalculateBoostedValue(ship.GetShipPropertyValue(ShipPropertyType::Hull),
                                               BoostQueryType::Hull)};
}

float OfflineProgressionHelper::getTimeToKillEnemy(int sector, double dps) {
    return std::max(4.0f, static_cast<float>(SectorBalancing::Instance().GetEnemyHealth(sector) / dps));
}

OfflineProgressionHelper::BossFightResult OfflineProgressionHelper::getBossFightResult(int sector, double dps,
                                                                                       double health,
                                                                                       double& fightTime) {
    fightTime = 0;
    if (sector >= GameProgressManager::Instance().HighestSector()) return BossFightResult::New;
    const SectorBalancing& sectors = SectorBalancing::Instance();
    const double killTime = sectors.GetBossHealth(sector) / (dps * 1.5);
    const double survivalTime = health * 1.5 / sectors.GetBossDPS(sector);
    fightTime = std::min(killTime, survivalTime);
    return survivalTime > killTime ? BossFightResult::Won : BossFightResult::Failed;
}

double OfflineProgressionHelper::GetTimedCredits(int sector, double seconds) {
    const double kills = std::floor(seconds / getTimeToKillEnemy(sector, getShipStats().dps));
    return BoostHelper::CalculateBoostedValue(kills * SectorBalancing::Instance().GetEnemyCredits(sector),
                                              BoostQueryType::CreditsDrop);
}

double util::GameUtil::CalculateIdleCredits(double seconds) {
    return OfflineProgressionHelper::GetTimedCredits(GameProgressManager::Instance().CurrentSector(),
                                                     seconds);
}

double util::GameUtil::CalculateIdleEnemies(double seconds) {
    const double health =
        SectorBalancing::Instance().GetEnemyHealth(GameProgressManager::Instance().CurrentSector());
    const double dps = ShipManager::Instance().GetShipPropertyValue(ShipPropertyType::MachineGun) / 0.3;
    return seconds / (health / dps);
}

}  // namespace velmora
