/*
 * Counts weeks from BeginOfTime, shifts the number by weekOffset and tests it against the rhythm
 * everyXWeeks. Duration and StartTimes both ask IsActive, so they agree with it on which weeks
 * belong to a window.
 */
#include "core/time/WeekBasedTiming.h"

#include <numeric>

#include "engine/Log.h"
#include "engine/Platform.h"

using engine::DateTime;
using engine::TimeSpan;

namespace velmora {

bool WeekBasedTiming::IsActive(DateTime now) const {
    if (now < BeginOfTime) return false;
    // Added in 64 bits, so a large offset can't overflow. With offset 0 and a rhythm of 2, week 1
    // is inactive and week 2 active.
    const int64_t week = int64_t{GetWeekOfYearSince2020(now)} + weekOffset;
    // A rhythm of 0 would divide by zero; it stands for a single week instead.
    return everyXWeeks == 0 ? week == 0 : week % everyXWeeks == 0;
}

TimeSpan WeekBasedTiming::Duration(DateTime now) const {
    return IsActive(now) ? GetDurationUntilNextMonday(now) : TimeSpan();
}

std::vector<DateTime> WeekBasedTiming::StartTimes() const {
    DateTime monday = GetNextMonday(engine::TheClock().LocalNow());
    for (int tries = 0; tries < 20 && !IsActive(monday); ++tries)
        monday = monday + TimeSpan{7 * engine::kTicksPerDay};
    return {monday};
}

bool WeekBasedTiming::DoSanityCheck() const {
    if (everyXWeeks >= 1) return true;
    engine::LogWarning("Every X Weeks not allowed to be lower than 1");
    return false;
}

bool WeekBasedTiming::Meets(const WeekBasedTiming& other) const {
    // Two rhythms share a week exactly when their offsets differ by a multiple of the greatest
    // common divisor. Every 4 and every 6 weeks give 2: offsets 1 and 3 meet in week 3, offsets 1
    // and 2 never do. The divisor is 0 only if both rhythms are.
    const int32_t rhythm = std::gcd(everyXWeeks, other.everyXWeeks);
    return rhythm == 0 ? weekOffset == other.weekOffset : (weekOffset - other.weekOffset) % rhythm == 0;
}

int32_t WeekBasedTiming::GetWeekOfYearSince2020(DateTime time) {
    if (time < BeginOfTime) return 0;
    return static_cast<int32_t>((time - BeginOfTime).ticks / (7 * engine::kTicksPerDay)) + 1;
}

DateTime WeekBasedTiming::GetNextMonday(DateTime time) {
    // Monday counts as 1: a Wednesday (3) gives 5 days, a Sunday (0) gives 1, and a Monday gives
    // 0, which becomes 7 below.
    const int days = (8 - static_cast<int>(time.DayOfWeek())) % 7;
    return time.Date() + TimeSpan{(days == 0 ? 7 : days) * engine::kTicksPerDay};
}

}  // namespace velmora
