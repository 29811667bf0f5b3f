#pragma once

// The seconds fought since the last booking. They use up the temporary boosts: each booked kill subtracts
// them from the boosts' stored time, and until then BoostManager::GetRemainingTime subtracts them.

namespace velmora::FightTime {

void AddTimePassed(float seconds);
float TimePassed();
/// Returns the seconds and starts again from 0. Less than a millisecond is kept for the next call.
float SwapTimePassed();

}  // namespace velmora::FightTime
