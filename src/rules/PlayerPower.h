#pragma once

// One figure for how far a player has come, to compare players with each other.

#include "gamedb/TransactionDB.h"

namespace velmora {

float PowerOf(const transaction::db::Statistics::Progress& progress,
              const transaction::db::ShipData::Boosts& boosts);
/// With one decimal at most, as it is shown.
double RoundedPower(float power);

}  // namespace velmora
