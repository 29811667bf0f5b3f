#pragma once

// The seconds that were fought since the last booking. Boosts for some time run down with them: each booked
// kill takes them along, and until then they are subtracted from what the player's data say.

namespace velmora::FightTime {

void AddTimePassed(float seconds);
float TimePassed();
/// Takes them for a booking. Less than a millisecond stays for the next one.
float SwapTimePassed();

}  // namespace velmora::FightTime
