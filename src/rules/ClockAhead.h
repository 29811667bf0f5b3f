#pragma once

// The player's own clock can be wrong. What was written down while it was ahead lies in the future once it is
// right again: gifts that were taken, energy that was used, the moment until which time away is paid. One
// rule holds for all of it, and here is who looks after it.
//
// Such a time stays as it is for a day, or for as many as were played ahead (rules/PlayedDays.h). Then it
// counts as that moment (gamedb/TimesAhead.h). So an honest player waits for one day, of which they had the
// gifts too early, and turning the clock forth and back earns nothing.

#include "engine/Time.h"

namespace velmora {

/// Looks now, and from now on whenever a day begins or the game is saved.
void WatchClock();
/// Notices times that lie ahead, and puts them right once their wait is over.
void LookAtClock();
/// Until something is there again that comes once a day and was last taken on that one, in local time.
engine::TimeSpan TimeToNextDay(engine::DateTime lastTaken);

}  // namespace velmora
