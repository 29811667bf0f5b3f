#pragma once

// Gifts come once in a while, by the player's own clock, and that clock can be wrong. What was taken while it
// was ahead lies in the future once it is right again.

#include <string>

#include "engine/Time.h"

namespace velmora {

/// Whether such a gift no longer counts: a day has begun since its time was first found to lie in the future.
/// So a clock that was ahead keeps nobody waiting for longer than a day, and one that is set back gives
/// nothing at once.
bool WasClockAhead(const std::string& gift, engine::DateTime taken);
/// For gifts that come once a local day: whether today's is still there.
bool IsDailyGiftThere(const std::string& gift, engine::DateTime lastDay);

}  // namespace velmora
