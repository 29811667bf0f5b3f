#pragma once

// The player's own clock can be wrong. What was written down while it was ahead lies in the future once it is
// right again: gifts that were taken, energy that was used, the moment until which time away is paid. One
// rule holds for all of it (gamedb/TimesAhead.h), and here is who looks after it.

#include "engine/Time.h"

namespace velmora {

/// Looks now, and from now on whenever the game is saved.
void WatchClock();
/// Notices times that lie ahead, and puts them right once a day has begun since.
void LookAtClock();
/// For whoever is about to turn a player away because of such a time.
inline void LookAtClockIf(bool isAhead) {
    if (isAhead) LookAtClock();
}

}  // namespace velmora
