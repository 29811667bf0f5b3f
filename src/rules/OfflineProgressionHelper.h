#pragma once

// Quick estimates of what the ship does while nobody plays, at the sector it is in. The earnings themselves
// come from the OfflineSimulator.

namespace velmora {

namespace OfflineProgressionHelper {

enum class BossFightResult { Won, Failed, New };

struct ShipStats {
    double dps = 0;
    double health = 0;
};
ShipStats getShipStats();
float getTimeToKillEnemy(int sector, double dps);
/// New is a boss that was never beaten: he waits for the player.
BossFightResult getBossFightResult(int sector, double dps, double health, double& fightTime);
double GetTimedCredits(int sector, double seconds);

/// How far the ship comes in some time. It skips only a few bosses, and waits at the next one.
struct Progression {
    double credits = 0;
    int sector = 0;
    int enemiesLeft = 0;
    int bosses = 0;  // beaten
};
Progression CalculateProgression(double seconds);

/// The way to the first boss that the ship can't beat by itself.
struct NextBoss {
    double seconds = 0;
    int skippedBossCount = 0;
    BossFightResult lastBossResult = BossFightResult::Won;  // stays so when no boss stops the ship
};
NextBoss GetNextBoss();

}  // namespace OfflineProgressionHelper

namespace util::GameUtil {

/// What an item that pays the credits of some time is worth now.
double CalculateIdleCredits(double seconds);
double CalculateIdleEnemies(double seconds);

}  // namespace util::GameUtil
}  // namespace velmora
