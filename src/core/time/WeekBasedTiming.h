#pragma once

// A window of whole weeks, Monday to Sunday, that comes back every few weeks. Weeks are counted from a fixed
// Monday; callers pass the current time, as a rule the local one.

#include <cstdint>
#include <vector>

#include "engine/Fields.h"
#include "engine/Time.h"

namespace velmora {

struct WeekBasedTiming {
    static constexpr engine::DateTime BeginOfTime{637'138'656'000'000'000};  // Monday, 2020-01-06

    int32_t weekOffset = 0;
    int32_t everyXWeeks = 2;

    void Fields(auto& f) { f(FIELDS(weekOffset, everyXWeeks)); }

    bool IsActive(engine::DateTime now) const;
    /// What is left of the window; zero outside of it.
    engine::TimeSpan Duration(engine::DateTime now) const;
    /// The Monday on which the next window begins, seen from the local clock.
    std::vector<engine::DateTime> StartTimes() const;
    bool DoSanityCheck() const;
    /// Whether any week belongs to both.
    bool Meets(const WeekBasedTiming& other) const;

    /// 1 for the first week, 0 for all time before it.
    static int32_t GetWeekOfYearSince2020(engine::DateTime time);
    /// Midnight at the start of the next Monday; on a Monday that is a week later.
    static engine::DateTime GetNextMonday(engine::DateTime time);
    static engine::TimeSpan GetDurationUntilNextMonday(engine::DateTime now) {
        return GetNextMonday(now) - now;
    }
};

}  // namespace velmora
