#pragma once

// Corrects stored times after the device's clock was ahead. What was stored meanwhile lies in the future once
// the clock is right again: when gifts were taken, when energy was used, until when time away has been paid.
//
// Such times stay as they are for a day after they were noticed, or for as many days as were played ahead
// (rules/PlayedDays.h). Then they are all set to the end of that wait (gamedb/TimesAhead.h), so a player
// gains nothing by setting the clock forward and back. An honest player waits for a day, and for rewards that
// come once per calendar day until the midnight after that: 24 to 48 hours. If the clock was ahead from the
// very first day, the wait is as many days as were played with it.

#include "engine/Time.h"

namespace velmora {

/// Calls LookAtClock now, and from now on whenever a day begins or the game is saved.
void WatchClock();
/// Checks whether stored times lie in the future, and corrects them once the wait is over.
void LookAtClock();
/// The time until that local time. Uses UTC, since daylight saving time may begin or end before then.
engine::TimeSpan TimeUntil(engine::DateTime local);
/// The time until a daily reward is available again that was last taken at that local time.
engine::TimeSpan TimeToNextDay(engine::DateTime lastTaken);

}  // namespace velmora
