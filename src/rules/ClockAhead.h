#pragma once

// The player's own clock can be wrong. What was written down while it was ahead lies in the future once it is
// right again: gifts that were taken, energy that was used, the moment until which time away is paid. One
// rule holds for all of it, and here is who looks after it.
//
// Such a time stays as it is for a day, or for as many as were played ahead (rules/PlayedDays.h). Then it
// counts as that moment (gamedb/TimesAhead.h), so turning the clock forth and back earns nothing. An honest
// player waits for a day, and for what comes once in a day of the calendar until the midnight after that: 24
// to 48 hours. A clock that was ahead from the very first day costs as many days as were played with it.

#include "engine/Time.h"

namespace velmora {

/// Looks now, and from now on whenever a day begins or the game is saved.
void WatchClock();
/// Notices times that lie ahead, and puts them right once their wait is over.
void LookAtClock();
/// Until that local time. The clocks may be changed on the way, so two local times don't tell.
engine::TimeSpan TimeUntil(engine::DateTime local);
/// Until something is there again that comes once a day and was last taken on that one, in local time.
engine::TimeSpan TimeToNextDay(engine::DateTime lastTaken);

}  // namespace velmora
