#pragma once

// The player's actions in the tech tree. Each action returns whether it was booked.

#include "core/config/research/TechtreeEntryConfig.h"
#include "engine/Time.h"

namespace velmora::ResearchBookings {

engine::TimeSpan TimeLeft(ResearchCategory category);
/// In crystals, for all the time that is left. The last minutes are free.
double SpeedUpCost(engine::TimeSpan left);

/// Starts to research the entry's next level.
bool Start(const TechtreeEntryConfig& entry);
/// Only once its time is over.
bool Claim(const TechtreeEntryConfig& entry);
bool SpeedUpByAd(const TechtreeEntryConfig& entry, float seconds);
bool SpeedUpForCrystals(const TechtreeEntryConfig& entry, float seconds, double crystals);

}  // namespace velmora::ResearchBookings
