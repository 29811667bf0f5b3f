#pragma once

// How a fight is booked. Kills and lost bosses take the seconds fought along.

#include <optional>

#include "actions/SectorTransactions.h"

namespace velmora::FightBookings {

using KillContext = transaction::KillLevelEnemyTransaction::Context;

/// So many enemies of the sector are destroyed, each worth that many times the usual credits. What they paid;
/// none when it was refused.
std::optional<double> Kill(int sector, int enemies, KillContext context = KillContext::Default,
                           double worth = 1);
/// The next sector, without a boss and his reward.
bool CompleteSector();
/// The boss won, or the player fled.
bool BossFailed();

}  // namespace velmora::FightBookings
