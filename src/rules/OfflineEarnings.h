#pragma once

// While the game is closed the ship goes on fighting. This is what the player finds when they come back.

namespace velmora::OfflineEarnings {

/// Books everything since the last time: credits, dark matter, sectors passed, and what beaten bosses left.
/// False when nothing could be booked. Then the time still waits to be paid.
bool Take();

}  // namespace velmora::OfflineEarnings
