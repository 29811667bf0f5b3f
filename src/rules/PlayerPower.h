#pragma once

// One figure for how far a player has come, to compare players who have never met.

#include <string>

#include "gamedb/TransactionDB.h"

namespace velmora {

float PowerOf(const transaction::db::Statistics::Progress& progress,
              const transaction::db::ShipData::Boosts& boosts);
/// With one decimal at most: "12.3".
std::string PowerText(float power);

}  // namespace velmora
