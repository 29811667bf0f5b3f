/*
 * Tells whether timed content is available now and for how long, from windows that are a date
 * range or a day of the week. Each window reads the clock in its own zone, so authored dates are
 * compared with a time of the same kind. A GameTiming combines the answers of its windows. The
 * field traits at the end convert authored dates to ticks and back.
 */
#include "core/time/GameTiming.h"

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
    char text[80];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", time.Year(), time.Month(), time.Day(),
                  time.Hour(), time.Minute(), time.Second());
    return text;
}

}  // namespace

bool DateTiming::IsActive() const {
    const DateTime now = Now(*this);
    return Start.GetDateTime() <= now && now <= End.GetDateTime();
}

// Zero once the end has passed. Before the start it already counts down to the end.
TimeSpan DateTiming::TimeLeft() const { return std::max(End.GetDateTime() - Now(*this), TimeSpan()); }

bool ComplexTiming::IsActive() const {
    const DateTime now = Now(*this);
    switch (Type) {
        case ComplexTimingTypes::TimeRange:
            return StartTime.GetDateTime() <= now && now <= EndTime.GetDateTime();
        case ComplexTimingTypes::WeekDay:
            return now.DayOfWeek() == DayOfWeekStart;
    }
    return false;
}

TimeSpan ComplexTiming::TimeLeft() const {
    const DateTime now = Now(*this);
    // Not limited to zero: it is negative after the end. GameTiming::TimeLeft asks only a window
    // that has just said it is active.
    if (Type == ComplexTimingTypes::TimeRange) return EndTime.GetDateTime() - now;
    if (Type == ComplexTimingTypes::WeekDay && now.DayOfWeek() == DayOfWeekStart)
        return now.Date() + TimeSpan{engine::kTicksPerDay} - now;
    return {};
}

bool ComplexTiming::CanBeActive() const {
    // Only the end matters, so a range that hasn't begun yet counts too.
    if (Type == ComplexTimingTypes::TimeRange) return EndTime.GetDateTime() >= Now(*this);
    return Type == ComplexTimingTypes::WeekDay;
}

bool ComplexTiming::DoSanityCheck() const {
    // A day of the week has no order to check. Equal start and end pass, since both ends belong to
    // the window.
    if (Type != ComplexTimingTypes::TimeRange || EndTime.ticks >= StartTime.ticks) return true;
    engine::LogWarning("Invalid TimeRange: " + Text(StartTime.GetDateTime()) + " -> " +
                       Text(EndTime.GetDateTime()));
    return false;
}

bool GameTiming::IsActive() const {
    return std::any_of(timings.begin(), timings.end(), [](const auto& timing) { return timing.IsActive(); });
}

TimeSpan GameTiming::TimeLeft() const {
    // The first active window in the list decides, even if a later one lasts longer: with 1 hour
    // and 3 hours left, the answer is 1 hour.
    for (const ComplexTiming& timing : timings)
        if (timing.IsActive()) return timing.TimeLeft();
    return {};
}

std::vector<DateTime> GameTiming::StartTimes() const {
    std::vector<DateTime> starts;
    // A running window is included, so a start may lie in the past. The result has the order of
    // the list and isn't sorted.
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
    // Doesn't stop at the first bad window, so each bad one logs its warning.
    for (const ComplexTiming& timing : timings) sane &= timing.DoSanityCheck();
    return sane;
}

}  // namespace velmora

namespace engine {

void FieldTraits<velmora::GameDateTime>::Read(velmora::GameDateTime& field, const Json& json,
                                              FieldReader& reader) {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0, end = 0;
    const char* const text = json.Text().c_str();
    // Each %n stores how far the text has matched without counting as a part: "2026-12-24" gives 3
    // parts and end 10, "2026-12-24 18:00" gives 5 and 16.
    const int parts = std::sscanf(text, "%4d-%2d-%2d%n %2d:%2d%n:%2d%n", &year, &month, &day, &end, &hour,
                                  &minute, &end, &second, &end);
    // Four parts would be an hour without minutes. Anything after the last match, as in
    // "2026-12-24x", is refused too.
    const bool whole = (parts == 3 || parts >= 5) && text[end] == '\0';
    // The month is checked before DaysInMonth is asked about it. 2026-02-30 fails here.
    const bool exists = whole && year >= 1 && month >= 1 && month <= 12 && day >= 1 &&
                        day <= DateTime::DaysInMonth(year, month) && hour >= 0 && hour < 24 && minute >= 0 &&
                        minute < 60 && second >= 0 && second < 60;
    if (exists)
        field.ticks = DateTime::FromDate(year, month, day, hour, minute, second).ticks;
    else
        reader.Report(json, "a date like \"2026-12-24\" or \"2026-12-24 18:00\" belongs here");
}

// Writes the time in full, so "2026-12-24" comes back as "2026-12-24 00:00:00", which Read
// accepts.
Json FieldTraits<velmora::GameDateTime>::Write(const velmora::GameDateTime& field) {
    return velmora::Text(field.GetDateTime());
}

}  // namespace engine
