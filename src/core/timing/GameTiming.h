#pragma once

// When timed content is there: a boss event, a shop bundle, a promotion. Its windows are authored dates
// without a time zone, compared with the clock that the window names.

#include <cstdint>
#include <vector>

#include "engine/Time.h"

namespace velmora {

/// An authored date and time.
struct GameDateTime {
    int64_t ticks = 0;

    engine::DateTime GetDateTime() const { return engine::DateTime(ticks); }
};

enum class TimingType : int32_t { Local, UTC };
enum class TimeZones : int32_t { Local, UTC };

/// One window, both ends included.
struct DateTiming {
    TimingType TimeZone = TimingType::Local;
    GameDateTime Start;
    GameDateTime End;

    bool IsActive() const;
    engine::TimeSpan TimeLeft() const;
};

enum class ComplexTimingTypes : int32_t { TimeRange, WeekDay };

/// One window of a list: between two dates, or on a day of each week.
struct ComplexTiming {
    TimeZones TimeZone = TimeZones::Local;
    ComplexTimingTypes Type = ComplexTimingTypes::TimeRange;
    GameDateTime StartTime;
    GameDateTime EndTime;
    engine::Weekday DayOfWeekStart = engine::Weekday::Sunday;
    engine::Weekday DayOfWeekEnd = engine::Weekday::Sunday;  // stored, but a window is one day long

    bool IsActive() const;
    engine::TimeSpan TimeLeft() const;
    /// False once its last day is over.
    bool CanBeActive() const;
    bool HasStartTime() const { return Type == ComplexTimingTypes::TimeRange; }
    engine::DateTime Starttime() const { return StartTime.GetDateTime(); }
    bool DoSanityCheck() const;
};

/// Active while any of its windows is.
struct GameTiming {
    std::vector<ComplexTiming> timings;

    bool IsActive() const;
    /// What the first active window has left.
    engine::TimeSpan TimeLeft() const;
    /// The starts of all date windows that aren't over.
    std::vector<engine::DateTime> StartTimes() const;
    bool CanBeActive() const;
    bool DoSanityCheck() const;
};

}  // namespace velmora
