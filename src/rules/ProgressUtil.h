#pragma once

// How far the player has come, and estimates of how far they will get in some time. Objectives use these
// estimates as their goals.

#include "core/ShipTypes.h"

namespace velmora::ProgressUtil {

/// One figure for all progress, with one decimal.
double GetPowerFigure();
/// Damage per second with the permanent dark-matter boosts, but no others.
double GetPlayerDPS();
/// The sector reached after that time.
double GetSectorProgression(double seconds);
double GetBossesInNextSectors(int sectors);  // at least one
double GetEnemyProgression(double seconds);
double GetCreditsProgression(double seconds);
/// The level that the credits of that time pay for.
double GetUpgradeProgression(double seconds, ShipPropertyType type);

}  // namespace velmora::ProgressUtil
