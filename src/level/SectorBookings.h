#pragma once

// Bookings of the level for more than one enemy at a time. Each also takes along the seconds fought, and
// gives them back when it is refused.

#include "actions/SectorTransactions.h"

namespace velmora::SectorBookings {

/// Enemies that count as destroyed, and what they pay. False when it was refused.
bool Kill(int sector, int enemies, transaction::KillLevelEnemyTransaction::Context context);
/// The next sector, without a boss and his reward.
bool CompleteSector();
/// The boss won, or the player fled.
bool BossFailed();

}  // namespace velmora::SectorBookings
