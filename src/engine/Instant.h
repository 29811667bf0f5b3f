#pragma once

// A point in time on a monotonic clock that includes the machine's sleep, valid for this run of the program.
// For timeouts and waits: changing the system's date doesn't affect them. DateTime is for times that are
// stored, booked or shown to the player.

#include <cmath>
#include <compare>

#include "engine/Platform.h"

namespace engine {

struct Instant {
    int64_t ticks = INT64_MIN / 2;  // so long ago that every timeout has passed

    static Instant Now() {
        const Clock& clock = TheClock();
        return {std::llround((clock.SinceStart() + clock.SecondsAsleep()) * kTicksPerSecond)};
    }
    TimeSpan Elapsed() const { return Now() - *this; }

    constexpr Instant operator+(TimeSpan span) const { return {ticks + span.ticks}; }
    constexpr TimeSpan operator-(Instant other) const { return {ticks - other.ticks}; }
    constexpr auto operator<=>(const Instant&) const = default;
};

}  // namespace engine
