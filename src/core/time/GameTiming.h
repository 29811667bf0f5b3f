#pragma once

// When timed content is available: a boss event, a shop bundle, a promotion. The dates of a time window are
// authored without a time zone; the window says whether they are in local time or UTC.

#include <cstdint>
#include <vector>

#include "engine/Fields.h"
#include "engine/Time.h"

namespace velmora {

/// An authored date and time: "2026-12-24 18:00", or the day alone.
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

    void Fields(auto& f) { f(FIELDS(TimeZone, Start, End)); }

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

    void Fields(auto& f) { f(FIELDS(TimeZone, Type, StartTime, EndTime, DayOfWeekStart, DayOfWeekEnd)); }

    bool IsActive() const;
    engine::TimeSpan TimeLeft() const;
    /// False once its end has passed. A day of the week comes again and again.
    bool CanBeActive() const;
    bool HasStartTime() const { return Type == ComplexTimingTypes::TimeRange; }
    engine::DateTime Starttime() const { return StartTime.GetDateTime(); }
    bool DoSanityCheck() const;
};

/// Active while any of its windows is.
struct GameTiming {
    std::vector<ComplexTiming> timings;

    void Fields(auto& f) { f(FIELDS(timings)); }

    bool IsActive() const;
    /// What the first active window has left.
    engine::TimeSpan TimeLeft() const;
    /// The starts of all date windows that aren't over.
    std::vector<engine::DateTime> StartTimes() const;
    bool CanBeActive() const;
    bool DoSanityCheck() const;
};

}  // namespace velmora

template <>
struct engine::FieldTraits<velmora::GameDateTime> : engine::PlainFieldTraits<velmora::GameDateTime> {
    static void Read(velmora::GameDateTime& field, const Json& json, FieldReader& reader);
    static Json Write(const velmora::GameDateTime& field);
};
