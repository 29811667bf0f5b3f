/*
 * Compares authored windows with the local or the UTC clock, whichever the window names.
 * GameTiming holds no state but its list and puts each question to its windows: one active window
 * makes the whole active, while one bad window makes the whole fail the sanity check. The clock is
 * read anew in every call, so two calls in a row can see different moments.
 */
#include "core/timing/GameTiming.h"

#include <algorithm>
#include <cstdio>
#include <string>

#include "engine/Log.h"
#include "engine/Platform.h"

using engine::DateTime;
using engine::TimeSpan;

namespace velmora {

namespace {

DateTime Now(bool utc) { return utc ? engine::TheClock().UtcNow() : engine::TheClock().LocalNow(); }
DateTime Now(const DateTiming& timing) { return Now(timing.TimeZone == TimingType::UTC); }
DateTime Now(const ComplexTiming& timing) { return Now(timing.TimeZone == TimeZones::UTC); }

std::string Text(DateTime time) {
    // Six numbers of at most 11 characters, five separators and the final zero make 72, so even
    // absurd dates fit.
    char text[80];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", time.Year(), time.Month(), time.Day(),
                  time.Hour(), time.Minute(), time.Second());
    return text;
}

}  // namespace

bool DateTiming::IsActive() const {
    // Read once, so that both ends are compared with the same moment.
    const DateTime now = Now(*this);
    return Start.GetDateTime() <= now && now <= End.GetDateTime();
}

// Zero after the end, never negative. The start plays no part: before it, the wait is included.
TimeSpan DateTiming::TimeLeft() const { return std::max(End.GetDateTime() - Now(*this), TimeSpan()); }

bool ComplexTiming::IsActive() const {
    const DateTime now = Now(*this);
    switch (Type) {
        case ComplexTimingTypes::TimeRange:
            return StartTime.GetDateTime() <= now && now <= EndTime.GetDateTime();
        case ComplexTimingTypes::WeekDay:
            return now.DayOfWeek() == DayOfWeekStart;
    }
    // Reached only when Type holds a number outside the enumeration; such a window is never
    // active.
    return false;
}

TimeSpan ComplexTiming::TimeLeft() const {
    const DateTime now = Now(*this);
    // Not cut off at zero as in DateTiming: once the window is over, the result is negative.
    // GameTiming::TimeLeft asks only windows that were just active.
    if (Type == ComplexTimingTypes::TimeRange) return EndTime.GetDateTime() - now;
    // The day ends at the next midnight of the window's clock, so at 18:00 six hours are left.
    if (Type == ComplexTimingTypes::WeekDay && now.DayOfWeek() == DayOfWeekStart)
        return now.Date() + TimeSpan{engine::kTicksPerDay} - now;
    return {};
}

bool ComplexTiming::CanBeActive() const {
    if (Type == ComplexTimingTypes::TimeRange) return EndTime.GetDateTime() >= Now(*this);
    // A weekday comes round again, so such a window is never over.
    return Type == ComplexTimingTypes::WeekDay;
}

bool ComplexTiming::DoSanityCheck() const {
    // Equal ends pass, since a window includes both and is then active for that one moment.
    if (Type != ComplexTimingTypes::TimeRange || EndTime.ticks >= StartTime.ticks) return true;
    engine::LogWarning("Invalid TimeRange: " + Text(StartTime.GetDateTime()) + " -> " +
                       Text(EndTime.GetDateTime()));
    return false;
}

bool GameTiming::IsActive() const {
    return std::any_of(timings.begin(), timings.end(), [](const auto& timing) { return timing.IsActive(); });
}

TimeSpan GameTiming::TimeLeft() const {
    // The order of the list decides, not the length: if the first active window has one hour left
    // and the second five, the answer is one hour.
    for (const ComplexTiming& timing : timings)
        if (timing.IsActive()) return timing.TimeLeft();
    return {};
}

std::vector<DateTime> GameTiming::StartTimes() const {
    std::vector<DateTime> starts;
    // Weekday windows have no start date and are left out. A window that is already running is
    // included, so a start can lie in the past.
    for (const ComplexTiming& timing : timings)
        if (timing.HasStartTime() && timing.CanBeActive()) starts.push_back(timing.Starttime());
    return starts;
}

bool GameTiming::CanBeActive() const {
    return std::any_of(timings.begin(), timings.end(),
                       [](const auto& timing) { return timing.CanBeActive(); });
}

bool GameTiming::DoSanityCheck() const {
    bool sane = true;
    // No short circuit here: every window is checked, so each bad one gets its own warning.
    for (const ComplexTiming& timing : timings) sane &= timing.DoSanityCheck();
    return sane;
}

}  // namespace velmora
