/*
 * Turns tick counts into calendar dates and back, and supplies the time from the machine or from a
 * clock moved by hand. Sums of a DateTime and a TimeSpan go through Moved, which keeps the result
 * within the supported years. LocalNow and ToUtc are written once in Clock and rest on the virtual
 * UtcNow and LocalOffset, so they follow whichever clock is in use. SystemClock notes the date and
 * the monotonic seconds when it is built, and derives accelerated time from both.
 */
#include "engine/Time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>

namespace engine {

namespace {

using Days = std::chrono::sys_days;
constexpr int64_t kDaysToUnix = 719'162;  // from the first day of year 1 to the first day of 1970

std::chrono::year_month_day CalendarDay(int64_t ticks) {
    return Days(std::chrono::days(ticks / kTicksPerDay - kDaysToUnix));
}

// The sum can overflow before it can be clamped, as with TimeSpan::Max(). An overflow is therefore
// first replaced by the extreme on its side, which the clamp then brings to the first or last
// moment. The kind is kept.
DateTime Moved(DateTime time, int64_t by) {
    int64_t ticks;
    if (__builtin_add_overflow(time.ticks, by, &ticks)) ticks = by > 0 ? INT64_MAX : 0;
    return DateTime(std::clamp<int64_t>(ticks, 0, DateTime::Max().ticks), time.kind);
}

double MonotonicSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

DateTime SystemNow() {
    using Ticks = std::chrono::duration<int64_t, std::ratio<1, kTicksPerSecond>>;
    const auto sinceUnix = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(kDaysToUnix * kTicksPerDay + std::chrono::duration_cast<Ticks>(sinceUnix).count(),
                    DateTime::Kind::Utc);
}

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    if (std::isnan(seconds)) return {};
    const double milliseconds = std::round(seconds * 1000);
    // The limit is in milliseconds, so that the multiplication by kTicksPerMillisecond below can't
    // overflow. 0.0014 seconds round to 1 millisecond, which is 10,000 ticks.
    constexpr double limit = static_cast<double>(INT64_MAX / kTicksPerMillisecond);
    if (milliseconds >= limit) return {INT64_MAX};
    if (milliseconds <= -limit) return {INT64_MIN};
    return {static_cast<int64_t>(milliseconds) * kTicksPerMillisecond};
}

// Hours, minutes and seconds are simply added, so hour 24 gives midnight of the next day. The
// result isn't clamped as sums are.
DateTime DateTime::FromDate(int year, int month, int day, int hour, int minute, int second, Kind kind) {
    const Days date = std::chrono::year(year) / month / day;
    const int64_t days = date.time_since_epoch().count() + kDaysToUnix;
    return DateTime(
        days * kTicksPerDay + hour * kTicksPerHour + minute * kTicksPerMinute + second * kTicksPerSecond,
        kind);
}

int DateTime::DaysInMonth(int year, int month) {
    using std::chrono::last;
    return static_cast<int>(static_cast<unsigned>((std::chrono::year(year) / month / last).day()));
}

int DateTime::Year() const { return static_cast<int>(CalendarDay(ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarDay(ticks).day())); }

DateTime DateTime::operator+(TimeSpan span) const { return Moved(*this, span.ticks); }
DateTime DateTime::operator-(TimeSpan span) const {
    // INT64_MIN has no positive counterpart, so its negation would overflow; the longest span
    // stands in for it.
    return Moved(*this, span.ticks == INT64_MIN ? INT64_MAX : -span.ticks);
}

DateTime Clock::LocalNow() const {
    const DateTime utc = UtcNow();
    return DateTime((utc + LocalOffset(utc)).ticks, DateTime::Kind::Local);
}

DateTime Clock::ToUtc(DateTime time) const {
    if (time.kind == DateTime::Kind::Utc) return time;
    // The offset belongs to the moment itself; near a change of summer time the first guess can be off.
    const DateTime guess = time - LocalOffset(time);
    // Say the offset goes from +1 to +2 hours at 01:00 UTC, and the local time is 01:30. Read as
    // UTC, that is after the change, so the guess subtracts 2 hours and lands on 23:30 the day
    // before. The offset there is +1, which gives the right answer, 00:30.
    return DateTime((time - LocalOffset(guess)).ticks, DateTime::Kind::Utc);
}

SystemClock::SystemClock(double speed)
    : speed(speed), startedAt(SystemNow()), startedSeconds(MonotonicSeconds()) {}

DateTime SystemClock::UtcNow() const {
    // At normal speed the system clock is read each time, since it may be set while the game runs.
    if (speed == 1) return SystemNow();
    // Built on the monotonic clock, so setting the system clock doesn't disturb accelerated time.
    // At speed 60, ten real seconds move it on by ten minutes.
    return startedAt + TimeSpan{static_cast<int64_t>(SinceStart() * kTicksPerSecond)};
}

TimeSpan SystemClock::LocalOffset(DateTime utc) const {
    const std::time_t seconds = utc.ticks / kTicksPerSecond - kDaysToUnix * 86400;
    std::tm local{};
    localtime_r(&seconds, &local);
    return {local.tm_gmtoff * kTicksPerSecond};
}

double SystemClock::SinceStart() const { return (MonotonicSeconds() - startedSeconds) * speed; }

/// 0 when the speed isn't 1: UtcNow then follows SinceStart, which doesn't count sleep.
double SystemClock::SecondsAsleep() const {
    // CLOCK_BOOTTIME goes on during suspend and CLOCK_MONOTONIC doesn't, so their difference is
    // the time asleep. The awake clock is read first, which keeps the difference from falling
    // below 0.
    if (speed != 1) return 0;
    timespec awake{}, all{};
    clock_gettime(CLOCK_MONOTONIC, &awake);
    clock_gettime(CLOCK_BOOTTIME, &all);
    return static_cast<double>(all.tv_sec - awake.tv_sec) +
           static_cast<double>(all.tv_nsec - awake.tv_nsec) / 1e9;
}

double SystemClock::RealSeconds() const { return MonotonicSeconds(); }

// A negative value, as at the beginning, means that no test has set the real seconds.
double ManualClock::RealSeconds() const { return realSeconds < 0 ? MonotonicSeconds() : realSeconds; }

void ManualClock::Advance(TimeSpan span) {
    utc = utc + span;
    sinceStart += span.Seconds();
}

// Unlike Advance, this leaves sinceStart alone: the calendar moves on, but the running time
// doesn't.
void ManualClock::Sleep(TimeSpan span) {
    utc = utc + span;
    asleep += span.Seconds();
}

}  // namespace engine
