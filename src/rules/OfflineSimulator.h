#pragma once

// While the game is closed the ship flies on. This plays that time, sector by sector: enemies fall, bosses
// are fought, boosts run out. Where a boss stops the ship, it goes on earning credits in his sector.
//
//     OfflineSimulator away = OfflineSimulator::OfPlayer(false);
//     away.Simulate(secondsAway);
//     Show(away.CollectedCredits());
//
// It changes nothing; the caller books the results.

#include <array>
#include <cstddef>
#include <vector>

#include "core/BoostTypes.h"

namespace velmora {

class OfflineSimulator {
public:
    /// While nobody plays, the ship's damage and its hull count this many times in boss fights.
    static constexpr double kIdleBossFactor = 1.5;

    /// A simulator for the player's current sector, ship and running boosts.
    static OfflineSimulator OfPlayer(bool fightNewBosses);

    /// Also fights bosses that were never beaten. Otherwise they wait for the player.
    bool FightNewBosses = false;
    void SetSectorData(int currentSector, int highestSector, int enemiesLeft);
    /// Without boosts that may run out meanwhile.
    void SetShipData(double dps, double health);
    void SetTemporaryBoostData(TemporaryBoostType type, double timeLeft) { BoostTime(type) = timeLeft; }

    void Simulate(double seconds);
    /// Plays until the ship comes no further; TimeLeft is then the seconds until that moment.
    void CalculateMaxProgress();

    int CurrentSector() const { return currentSector; }
    int EnemiesKilled() const { return enemiesKilled; }
    int BossesKilled() const { return bossesKilled; }
    int EnemiesLeft() const { return enemiesLeft; }
    double TimeLeft() const { return timeLeft; }
    double CollectedCredits() const { return collectedCredits; }        // before boosts of the drops
    double CollectedDarkMatter() const { return collectedDarkMatter; }  // the same
    bool LastBossFailed() const { return lastBossFailed; }
    const std::vector<int>& BossFights() const { return bossFights; }  // sectors of beaten bosses
    double GetTempBoostTime(TemporaryBoostType type) const;

private:
    struct BossFight {
        double killTime;
        double survivalTime;
        bool IsWon() const { return killTime <= survivalTime; }
    };

    bool completeSector();
    bool fightBoss();
    void grindSector();
    bool goToNextSector();

    BossFight PlanBossFight() const;
    bool MayFightBoss() const { return FightNewBosses || currentSector < highestSector; }
    double BoostedDps() const;
    double getTimeForLevelEnemy(double dps) const;
    double KillAllTime() const;

    double& BoostTime(TemporaryBoostType type) { return temporaryBoosts[static_cast<size_t>(type)]; }
    bool hasTempBoost(TemporaryBoostType type) const { return GetTempBoostTime(type) > 0; }
    double getTempBoostFactor(TemporaryBoostType type, double time) const;
    void useTempBoost(double seconds);

    int currentSector = 0;
    int highestSector = 0;
    int enemiesLeft = 0;
    int enemiesKilled = 0;
    int bossesKilled = 0;
    double shipDps = 0;
    double shipHealth = 0;
    std::array<double, 3> temporaryBoosts{};  // seconds, by type
    double timeLeft = 0;
    double collectedCredits = 0;
    double collectedDarkMatter = 0;
    bool lastBossFailed = false;
    std::vector<int> bossFights;
};

}  // namespace velmora
