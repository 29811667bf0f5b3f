#pragma once

// The seconds that were fought since the last booking. Boosts for some time run down with them: each booked
// kill takes them along, and until then they are subtracted from what the player's data say.

namespace velmora::FightTime {

void AddTimePassed(float seconds);
float TimePassed();
/// Takes them away. Less than a millisecond stays.
float SwapTimePassed();
/// Hands them to a booking, which answers whether it was done. If not, they stay for the next one.
template <class Booking>
bool TakeAlong(const Booking& book) {
    const float seconds = SwapTimePassed();
    const bool isBooked = book(seconds);
    if (!isBooked) AddTimePassed(seconds);
    return isBooked;
}

}  // namespace velmora::FightTime
