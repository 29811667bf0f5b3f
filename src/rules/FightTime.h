#pragma once

// The seconds fought since the last booking. They use up the temporary boosts: each booked kill subtracts
// them from the boosts' stored time, and until then BoostManager::GetRemainingTime subtracts them.

namespace velmora::FightTime {

void AddTimePassed(float seconds);
float TimePassed();
/// Returns the seconds and starts again from 0. Less than a millisecond is kept for the next call.
float SwapTimePassed();
/// Passes the seconds to `book`, which returns whether it succeeded. If not, the next booking gets them.
template <class Booking>
bool Consume(const Booking& book) {
    const float seconds = SwapTimePassed();
    const bool isBooked = book(seconds);
    if (!isBooked) AddTimePassed(seconds);
    return isBooked;
}

}  // namespace velmora::FightTime
