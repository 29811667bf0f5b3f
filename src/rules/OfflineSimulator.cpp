/*
 * Two simulations share one state here: the sector, its enemies, the seconds of each boost and
 * timeLeft. Simulate counts timeLeft down. It completes one sector after another until something
 * stops the ship, then spends the rest in grindSector. CalculateMaxProgress counts timeLeft up
 * from 0 and collects nothing. Both take their kill times from BoostedDps and their boss fights
 * from PlanBossFight. Sector, ship and boosts must be set before either of them runs, as OfPlayer
 * does.
 */
#include "rules/OfflineSimulator.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/Numbers.h"
#include "rules/BoostHelper.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/OwnShip.h"
#include "rules/SectorBalancing.h"
#include "rules/ShipManager.h"

namespace velmora {

using balancing::SectorBalancing;

namespace {

/// The most sectors in one simulation. No real time away is long enough for more, only damaged data.
constexpr int kMostSimulated = 10'000;

/// Infinite when perSecond is 0.
double SecondsFor(double amount, double perSecond) {
    return perSecond > 0 ? amount / perSecond : std::numeric_limits<double>::infinity();
}

/// The average of a value that is doubled for that share of the time.
double Doubled(double value, double share) { return 2 * value * share + value * (1 - share); }

}  // namespace

OfflineSimulator OfflineSimulator::OfPlayer(bool fightNewBosses) {
    // Has to exist until the ship's values below are read. During an event fight the managers
    // could otherwise return a friend's ship, and the player would earn with its damage.
    const OwnShip own;
    const GameProgressManager& progress = GameProgressManager::Instance();
    // Temporary boosts are left out because the simulator applies them itself, for as long as
    // their remaining time lasts. Included here, they would count twice and never run out.
    const auto boosted = [](ShipPropertyType property, BoostQueryType query) {
        return BoostHelper::CalculateBoostedValueWithoutTemporaryBoosts(
            ShipManager::Instance().GetShipPropertyValue(property), query);
    };
    OfflineSimulator simulator;
    simulator.FightNewBosses = fightNewBosses;
    simulator.SetSectorData(progress.CurrentSector(), progress.HighestSector(),
                            progress.LeftEnemiesInSector());
    simulator.SetShipData(boosted(ShipPropertyType::MachineGun, BoostQueryType::MachineGunDamage),
                          boosted(ShipPropertyType::Hull, BoostQueryType::Hull));
    for (const auto boost :
         {TemporaryBoostType::Credits_x2, TemporaryBoostType::MGDamage_x2, TemporaryBoostType::HyperDrive})
        simulator.SetTemporaryBoostData(boost, BoostManager::Instance().GetRemainingTime(boost));
    return simulator;
}

void OfflineSimulator::SetSectorData(int currentSector, int highestSector, int enemiesLeft) {
    this->currentSector = currentSector;
    this->highestSector = highestSector;
    this->enemiesLeft = enemiesLeft;
}

void OfflineSimulator::SetShipData(double dps, double health) {
    shipDps = dps;
    shipHealth = health;
}

double OfflineSimulator::GetTempBoostTime(TemporaryBoostType type) const {
    // useTempBoost subtracts from each boost without a check, so the stored seconds can be
    // negative. They count as 0.
    return std::max(0.0, temporaryBoosts[static_cast<size_t>(type)]);
}

void OfflineSimulator::Simulate(double seconds) {
    timeLeft = std::isfinite(seconds) ? std::max(0.0, seconds) : 0;  // a clock can be set back
    collectedCredits = 0;
    bossFights.clear();
    for (int i = 0; i < kMostSimulated && completeSector(); ++i)
        if (!goToNextSector()) break;
    // When the time ran out inside a sector or a boss fight, timeLeft is already 0 and there is
    // nothing to grind.
    if (timeLeft > 0) grindSector();
}

bool OfflineSimulator::completeSector() {
    const double needed = KillAllTime();
    double used = needed;
    int killed = enemiesLeft;
    if (timeLeft < needed) {
        used = timeLeft;
        // With 10 enemies at 4 seconds each, 40 seconds are needed. If 28 are left, 28 / 4 = 7
        // enemies fall and 3 remain. Without damage an enemy takes infinitely long, and the
        // quotient is 0.
        killed = engine::ToInteger<int>(timeLeft / getTimeForLevelEnemy(BoostedDps()));
    }
    enemiesLeft = std::max(0, enemiesLeft - killed);
    enemiesKilled += killed;

    const double credits = killed * SectorBalancing::Instance().GetEnemyCredits(currentSector);
    // The share must be taken before useTempBoost shortens the boost. If it runs for 10 of the 40
    // seconds used, the share is 0.25, and 100 credits become 125.
    collectedCredits += Doubled(credits, getTempBoostFactor(TemporaryBoostType::Credits_x2, used));
    useTempBoost(used);
    timeLeft -= used;

    if (enemiesLeft > 0) return false;
    // A boss that has to wait for the player is not fought at all, so he costs no time and doesn't
    // set lastBossFailed.
    return !SectorBalancing::Instance().HasBoss(currentSector) || (MayFightBoss() && fightBoss());
}

bool OfflineSimulator::fightBoss() {
    const BossFight fight = PlanBossFight();
    const double fightTime = std::min(fight.killTime, fight.survivalTime);
    // The time ends in the middle of the fight. This counts as failed, but doesn't cancel hyper
    // drive as a defeat does.
    if (fightTime > timeLeft) {
        lastBossFailed = true;
        useTempBoost(timeLeft);
        timeLeft = 0;
        return false;
    }
    timeLeft -= fightTime;
    useTempBoost(fightTime);
    lastBossFailed = !fight.IsWon();
    if (lastBossFailed) {
        BoostTime(TemporaryBoostType::HyperDrive) = 0;
        return false;
    }
    const SectorBalancing& sectors = SectorBalancing::Instance();
    // Asked after the fight's seconds were taken from the boosts, so the boss pays double only if
    // the boost outlasts the fight.
    const double doubler = hasTempBoost(TemporaryBoostType::Credits_x2) ? 2 : 1;
    ++bossesKilled;
    collectedCredits += sectors.GetBossCredits(currentSector) * doubler;
    collectedDarkMatter += sectors.GetBossDarkMatter(currentSector);
    bossFights.push_back(currentSector);
    return true;
}

void OfflineSimulator::grindSector() {
    // completeSector uses the damage at the start of a sector for all of it. Here the boosts are
    // averaged over the remaining time instead: with 60 of 240 seconds boosted, a dps of 100
    // counts as 125.
    const double damageShare = getTempBoostFactor(TemporaryBoostType::MGDamage_x2, timeLeft);
    const double hyperDriveShare = getTempBoostFactor(TemporaryBoostType::HyperDrive, timeLeft);
    const double dps = Doubled(shipDps, damageShare);
    const double kills = timeLeft / getTimeForLevelEnemy(Doubled(dps, hyperDriveShare));
    enemiesKilled = engine::ToInteger<int>(enemiesKilled + kills);
    const double credits = kills * SectorBalancing::Instance().GetEnemyCredits(currentSector);
    collectedCredits += Doubled(credits, getTempBoostFactor(TemporaryBoostType::Credits_x2, timeLeft));
    useTempBoost(timeLeft);
    timeLeft = 0;
}

/// False when the next sector has no enemies: the simulation would complete such sectors for ever.
bool OfflineSimulator::goToNextSector() {
    enemiesLeft = SectorBalancing::Instance().GetEnemyCountForSector(++currentSector);
    return enemiesLeft > 0;
}

void OfflineSimulator::CalculateMaxProgress() {
    timeLeft = 0;
    for (int i = 0; i < kMostSimulated; ++i) {
        const double needed = KillAllTime();
        timeLeft += needed;
        useTempBoost(needed);
        // Without damage the enemies never fall. TimeLeft then stays infinite, and no later sector
        // can change that.
        if (!std::isfinite(timeLeft)) return;
        if (SectorBalancing::Instance().HasBoss(currentSector)) {
            if (!MayFightBoss()) return;
            const BossFight fight = PlanBossFight();
            lastBossFailed = !fight.IsWon();
            timeLeft += std::min(fight.killTime, fight.survivalTime);
            if (lastBossFailed) {
                BoostTime(TemporaryBoostType::HyperDrive) = 0;
                return;
            }
        }
        if (!goToNextSector()) return;
    }
}

OfflineSimulator::BossFight OfflineSimulator::PlanBossFight() const {
    const SectorBalancing& sectors = SectorBalancing::Instance();
    // A boss with 3000 health against a boosted dps of 100 falls in 3000 / 150 = 20 seconds. A
    // hull of 400 against his dps of 25 holds for 600 / 25 = 24 seconds, so the ship wins after
    // 20. A boss without damage gives an infinite survival time.
    return {SecondsFor(sectors.GetBossHealth(currentSector), BoostedDps() * kIdleBossFactor),
            SecondsFor(shipHealth * kIdleBossFactor, sectors.GetBossDPS(currentSector))};
}

double OfflineSimulator::BoostedDps() const {
    return shipDps * (hasTempBoost(TemporaryBoostType::MGDamage_x2) ? 2 : 1) *
           (hasTempBoost(TemporaryBoostType::HyperDrive) ? 2 : 1);
}

/// At least the time until the next enemy appears, which is shorter with hyper drive.
double OfflineSimulator::getTimeForLevelEnemy(double dps) const {
    const double least = hasTempBoost(TemporaryBoostType::HyperDrive) ? 2 : 4;
    // An enemy with 500 health takes 5 seconds at a dps of 100. At 400 it would be 1.25, which is
    // raised to 4, or to 2 with hyper drive.
    return std::max(least, SecondsFor(SectorBalancing::Instance().GetEnemyHealth(currentSector), dps));
}

double OfflineSimulator::KillAllTime() const {
    // Without enemies the result must be 0 even for a ship without damage: infinity times 0 would
    // be NaN.
    return enemiesLeft > 0 ? getTimeForLevelEnemy(BoostedDps()) * enemiesLeft : 0;
}

/// The share of that time for which the boost still runs.
double OfflineSimulator::getTempBoostFactor(TemporaryBoostType type, double time) const {
    const double left = GetTempBoostTime(type);
    // The first case also covers a time of 0, which would otherwise be a division by zero.
    return left >= time ? 1 : left / time;
}

void OfflineSimulator::useTempBoost(double seconds) {
    for (double& time : temporaryBoosts) time -= seconds;
}

}  // namespace velmora
