/*
 * Estimates by arithmetic how far the ship gets and what it earns in a given time.
 * CalculateProgression and GetNextBoss walk sector by sector: first the enemies, then the boss,
 * then the next sector. One walks until the time runs out and adds up credits, the other until a
 * boss that isn't beaten and adds up time. Both use the same formulas for kills and boss fights,
 * with ship values read once at the start.
 */
#include "rules/OfflineProgressionHelper.h"

#include <algorithm>
#include <cmath>

#include "core/config/GlobalConfig.h"
#include "engine/Numbers.h"
#include "rules/BoostHelper.h"
#include "rules/GameProgressManager.h"
#include "rules/OfflineSimulator.h"
#include "rules/OwnShip.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"

namespace velmora {

using balancing::SectorBalancing;

namespace {

/// The limit for estimates in which no boss ever stops the ship.
constexpr int kMostSectors = 10'000;

}  // namespace

// The machine gun's value serves as the damage per second. The callers create an OwnShip first and
// keep it until their calculation ends.
OfflineProgressionHelper::ShipStats OfflineProgressionHelper::getShipStats() {
    const ShipManager& ship = ShipManager::Instance();
    return {ship.GetBoostedPropertyValue(ShipPropertyType::MachineGun),
            ship.GetBoostedPropertyValue(ShipPropertyType::Hull)};
}

float OfflineProgressionHelper::getTimeToKillEnemy(int sector, double dps) {
    // However strong the ship, an enemy takes at least 4 seconds: health 100 at 50 damage per
    // second takes 4, not 2.
    return std::max(4.0f, static_cast<float>(SectorBalancing::Instance().GetEnemyHealth(sector) / dps));
}

OfflineProgressionHelper::BossFightResult OfflineProgressionHelper::getBossFightResult(int sector, double dps,
                                                                                       double health,
                                                                                       double& fightTime) {
    fightTime = 0;
    // Bosses from the highest sector on aren't estimated; they count as New, with a fight time of
    // 0.
    if (sector >= GameProgressManager::Instance().HighestSector()) return BossFightResult::New;
    const SectorBalancing& sectors = SectorBalancing::Instance();
    const double killTime = sectors.GetBossHealth(sector) / (dps * OfflineSimulator::kIdleBossFactor);
    const double survivalTime = health * OfflineSimulator::kIdleBossFactor / sectors.GetBossDPS(sector);
    // The fight ends with whichever comes first: killing in 30 seconds and surviving for 40 is won
    // after 30. A tie counts as failed.
    fightTime = std::min(killTime, survivalTime);
    return survivalTime > killTime ? BossFightResult::Won : BossFightResult::Failed;
}

double OfflineProgressionHelper::GetTimedCredits(int sector, double seconds) {
    const OwnShip own;
    // Whole kills pay: 11 seconds at 4 each make 2 kills, and the other 3 seconds bring nothing.
    const double kills = std::floor(seconds / getTimeToKillEnemy(sector, getShipStats().dps));
    return BoostHelper::CalculateBoostedValue(kills * SectorBalancing::Instance().GetEnemyCredits(sector),
                                              BoostQueryType::CreditsDrop);
}

OfflineProgressionHelper::Progression OfflineProgressionHelper::CalculateProgression(double seconds) {
    const OwnShip own;
    const GameProgressManager& progress = GameProgressManager::Instance();
    const SectorBalancing& sectors = SectorBalancing::Instance();
    const ShipStats ship = getShipStats();
    Progression way{.sector = progress.CurrentSector(), .enemiesLeft = progress.LeftEnemiesInSector()};
    for (int i = 0; i < kMostSectors; ++i) {
        const double enemyTime = getTimeToKillEnemy(way.sector, ship.dps);
        // With 48 seconds at 4 each, 12 of 20 enemies fall and the walk ends. With 100 seconds,
        // the 25 possible kills are capped at 20, and 20 seconds remain for the boss. The clamp
        // needs enemiesLeft to be 0 or more.
        const int killed = std::clamp(engine::ToInteger<int>(seconds / enemyTime), 0, way.enemiesLeft);
        way.credits += killed * sectors.GetEnemyCredits(way.sector);
        way.enemiesLeft -= killed;
        if (way.enemiesLeft > 0) break;
        seconds -= killed * enemyTime;

        if (sectors.HasBoss(way.sector)) {
            double fightTime = 0;
            const auto fight = getBossFightResult(way.sector, ship.dps, ship.health, fightTime);
            // The walk stops in front of a boss that is over the limit, isn't beaten or takes
            // longer than the time left. Then enemiesLeft is 0 and sector is still that of the
            // boss.
            if (way.bosses >= GlobalConfig::Instance().OfflineProgression.MaxSkipableBosses ||
                fight != BossFightResult::Won || fightTime > seconds)
                break;
            seconds -= fightTime;
            ++way.bosses;
            way.credits += sectors.GetBossCredits(way.sector);
        }
        way.enemiesLeft = sectors.GetEnemyCountForSector(++way.sector);
        // Ends the walk at a sector without enemies, and so keeps a negative count from reaching
        // the clamp above.
        if (way.enemiesLeft <= 0) break;
    }
    // The sums above are unboosted, so the boost is applied once, to the total.
    way.credits = BoostHelper::CalculateBoostedValue(way.credits, BoostQueryType::CreditsDrop);
    return way;
}

OfflineProgressionHelper::NextBoss OfflineProgressionHelper::GetNextBoss() {
    const OwnShip own;
    const GameProgressManager& progress = GameProgressManager::Instance();
    const SectorBalancing& sectors = SectorBalancing::Instance();
    const ShipStats ship = getShipStats();
    NextBoss next;
    int sector = progress.CurrentSector(), enemies = progress.LeftEnemiesInSector();
    for (int i = 0; i < kMostSectors; ++i) {
        if (enemies > 0) next.seconds += enemies * static_cast<double>(getTimeToKillEnemy(sector, ship.dps));
        if (sectors.HasBoss(sector)) {
            double fightTime = 0;
            next.lastBossResult = getBossFightResult(sector, ship.dps, ship.health, fightTime);
            // The result is stored before the loop ends, so the caller can tell a New boss from a
            // Failed one. The time of that last fight isn't added.
            if (next.lastBossResult != BossFightResult::Won) break;
            next.seconds += fightTime;
            ++next.skippedBossCount;
        }
        enemies = sectors.GetEnemyCountForSector(++sector);
        if (enemies <= 0) break;
    }
    return next;
}

double util::GameUtil::CalculateIdleCredits(double seconds) {
    return OfflineProgressionHelper::GetTimedCredits(GameProgressManager::Instance().CurrentSector(),
                                                     seconds);
}

double util::GameUtil::CalculateIdleEnemies(double seconds) {
    const OwnShip own;
    const double health =
        SectorBalancing::Instance().GetEnemyHealth(GameProgressManager::Instance().CurrentSector());
    // Unlike GetTimedCredits, this takes GetShipPropertyValue instead of the boosted value, has no
    // 4-second minimum and doesn't round. A value of 30 gives 100 here, so enemies with 300 health
    // take 3 seconds each, and 60 seconds make 20.
    const double dps = ShipManager::Instance().GetShipPropertyValue(ShipPropertyType::MachineGun) / 0.3;
    return seconds / (health / dps);
}

}  // namespace velmora
