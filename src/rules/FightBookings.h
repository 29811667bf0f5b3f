#pragma once

// Books the results of a fight. Kills and lost boss fights also book the seconds fought (FightTime.h).

#include <optional>

#include "actions/SectorTransactions.h"

namespace velmora::FightBookings {

using KillContext = transaction::KillLevelEnemyTransaction::Context;

/// Books destroyed enemies of the current sector, each worth that many times the usual credits. Returns the
/// credits earned; none when the booking was refused.
std::optional<double> Kill(int enemies, KillContext context, double worth = 1);
/// Completes a sector that has no boss, and so no boss reward.
bool CompleteSector();
/// Books a lost boss fight: the boss won, or the player fled.
void BossFailed();

}  // namespace velmora::FightBookings
