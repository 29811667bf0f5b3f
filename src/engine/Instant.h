#pragma once

// A moment as this run of the program knows it. Whatever waits in memory counts from one: the calendar may be
// set forth or back meanwhile, and the machine may sleep, but the wait takes its time. DateTime is for what
// is stored, booked or told to players.

#include <cmath>
#include <compare>

#include "engine/Platform.h"

namespace engine {

struct Instant {
    int64_t ticks = INT64_MIN / 2;  // so long ago that every wait since is over

    static Instant Now() {
        const Clock& clock = TheClock();
        return {std::llround((clock.SinceStart() + clock.SecondsAsleep()) * kTicksPerSecond)};
    }
    TimeSpan Passed() const { return Now() - *this; }

    constexpr Instant operator+(TimeSpan span) const { return {ticks + span.ticks}; }
    constexpr TimeSpan operator-(Instant other) const { return {ticks - other.ticks}; }
    constexpr auto operator<=>(const Instant&) const = default;
};

}  // namespace engine
