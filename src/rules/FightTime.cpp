/*
 * Keeps one running sum of fight seconds, shared by all callers, until a booking takes it out.
 */
#include "rules/FightTime.h"

#include <utility>

namespace velmora::FightTime {

namespace {
float timePassed = 0;
}

void AddTimePassed(float seconds) { timePassed += seconds; }

float TimePassed() { return timePassed; }

float SwapTimePassed() { return timePassed < 0.001f ? 0 : std::exchange(timePassed, 0.0f); }

}  // namespace velmora::FightTime
