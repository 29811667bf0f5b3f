/*
 * Adds highest sector, dimension and permanent boosts at a tenth each, then rounds to one decimal:
 * 12, 1 and 3 give 1.6.
 */
#include "rules/PlayerPower.h"

#include <cmath>

namespace velmora {

float PowerOf(const transaction::db::Statistics::Progress& progress,
              const transaction::db::ShipData::Boosts& boosts) {
    const auto tenth = [](int count) { return static_cast<float>(count) * 0.1f; };
    return tenth(progress.HighestSector()) + tenth(progress.Dimension) + tenth(boosts.PermanentBoostCount());
}

double RoundedPower(float power) { return std::nearbyint(power * 10) / 10.0; }

}  // namespace velmora
