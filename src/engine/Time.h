#pragma once

// Points in time and spans between them, counted in ticks of 100 nanoseconds. A point in time counts from
// the first day of year 1, the way the player's files store it. Its kind says which clock it was read from
// and takes no part in comparisons.

#include <compare>
#include <cstdint>

namespace engine {

inline constexpr int64_t kTicksPerMillisecond = 10'000;
inline constexpr int64_t kTicksPerSecond = 1000 * kTicksPerMillisecond;
inline constexpr int64_t kTicksPerMinute = 60 * kTicksPerSecond;
inline constexpr int64_t kTicksPerHour = 60 * kTicksPerMinute;
inline constexpr int64_t kTicksPerDay = 24 * kTicksPerHour;

struct TimeSpan {
    int64_t ticks = 0;

    /// Rounded to the nearest millisecond. What doesn't fit becomes the longest span, and NaN becomes 0.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
    static constexpr TimeSpan Max() { return {INT64_MAX}; }

    constexpr double Seconds() const { return static_cast<double>(ticks) / kTicksPerSecond; }
    constexpr double Minutes() const { return static_cast<double>(ticks) / kTicksPerMinute; }
    constexpr double Hours() const { return static_cast<double>(ticks) / kTicksPerHour; }
    constexpr double Days() const { return static_cast<double>(ticks) / kTicksPerDay; }

    constexpr auto operator<=>(const TimeSpan&) const = default;
    constexpr TimeSpan operator-() const { return {-ticks}; }
};

enum class Weekday { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

struct DateTime {
    enum class Kind : uint8_t { Unspecified, Utc, Local };

    int64_t ticks = 0;
    Kind kind = Kind::Unspecified;

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks, Kind kind = Kind::Unspecified) : ticks(ticks), kind(kind) {}

    static DateTime FromDate(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                             Kind kind = Kind::Unspecified);
    static int DaysInMonth(int year, int month);
    static constexpr DateTime Max() { return DateTime(3'155'378'975'999'999'999); }  // the end of year 9999

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(ticks / kTicksPerHour % 24); }
    int Minute() const { return static_cast<int>(ticks / kTicksPerMinute % 60); }
    int Second() const { return static_cast<int>(ticks / kTicksPerSecond % 60); }
    Weekday DayOfWeek() const { return static_cast<Weekday>((ticks / kTicksPerDay + 1) % 7); }
    /// Midnight of the same calendar day, in the same kind.
    constexpr DateTime Date() const { return DateTime(ticks - ticks % kTicksPerDay, kind); }

    /// Results before year 1 or after year 9999 stop at the first or last moment.
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    constexpr TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
    constexpr bool operator==(DateTime other) const { return ticks == other.ticks; }
    constexpr auto operator<=>(DateTime other) const { return ticks <=> other.ticks; }
};

/// The source of the time for the whole game. Tests use their own, in which each clock can be set by itself.
class Clock {
public:
    virtual ~Clock() = default;

    virtual DateTime UtcNow() const = 0;
    /// How far local time is ahead of UTC at that moment.
    virtual TimeSpan LocalOffset(DateTime utc) const = 0;
    /// Seconds since the program started, never set back. Simulated where the rest of the clock is.
    virtual double SinceStart() const = 0;
    /// Seconds that the machine has slept since it was switched on. SinceStart doesn't count them.
    virtual double SecondsAsleep() const { return 0; }
    /// Real seconds, also where the time is simulated; for work budgets ("so many milliseconds a frame").
    virtual double RealSeconds() const = 0;

    DateTime LocalNow() const;
    DateTime ToUtc(DateTime time) const;  // an unspecified time counts as local
};

/// The machine's own clocks. With a speed above 1, the game's time runs faster than real time.
class SystemClock : public Clock {
public:
    explicit SystemClock(double speed = 1);
    DateTime UtcNow() const override;
    TimeSpan LocalOffset(DateTime utc) const override;
    double SinceStart() const override;
    double SecondsAsleep() const override;
    double RealSeconds() const override;

private:
    double speed;
    DateTime startedAt;
    double startedSeconds;
};

/// A clock that stands still until it is moved: the time in headless runs and tests.
class ManualClock : public Clock {
public:
    explicit ManualClock(DateTime utc) : utc(utc.ticks, DateTime::Kind::Utc) {}
    DateTime UtcNow() const override { return utc; }
    TimeSpan LocalOffset(DateTime) const override { return offset; }
    double SinceStart() const override { return sinceStart; }
    double SecondsAsleep() const override { return asleep; }
    double RealSeconds() const override;

    void Advance(TimeSpan span);
    /// The machine sleeps for that long.
    void Sleep(TimeSpan span);
    /// Sets the calendar only, as a player does in the settings of the phone.
    void SetUtc(DateTime time) { utc = DateTime(time.ticks, DateTime::Kind::Utc); }
    void SetLocalOffset(TimeSpan span) { offset = span; }
    /// Replaces the real seconds, so that a test decides when a budget is used up.
    void SetRealSeconds(double seconds) { realSeconds = seconds; }

private:
    DateTime utc;
    TimeSpan offset;
    double sinceStart = 0;
    double asleep = 0;
    double realSeconds = -1;
};

}  // namespace engine
