#pragma once

// Conversions between points in time and the whole Unix seconds that records store, the start of a day, and
// the time until a local time. Of the conversions, only those with UTC in their names take the time zone into
// account.

#include <cstdint>

#include "engine/Numbers.h"
#include "engine/Platform.h"
#include "engine/Time.h"

namespace velmora::util::DateTimeUtil {

inline constexpr engine::DateTime kUnixStart{621'355'968'000'000'000};  // 1970-01-01 00:00

/// Truncated toward zero. A date that 32 bits can't hold, such as one that was never set, gives the nearest
/// value that fits.
inline int32_t ToUnixtime(engine::DateTime date) {
    return engine::ToInteger<int32_t>(
        static_cast<double>((date - kUnixStart).ticks / engine::kTicksPerSecond));
}

/// A time of unspecified kind counts as local.
inline int32_t ToUTCUnixtime(engine::DateTime date) { return ToUnixtime(engine::TheClock().ToUtc(date)); }

inline constexpr engine::DateTime FromUnixtime(int32_t seconds) {
    return engine::DateTime(kUnixStart.ticks + seconds * engine::kTicksPerSecond);
}

inline constexpr engine::DateTime FromUTCUnixtime(int32_t seconds) {
    return engine::DateTime(FromUnixtime(seconds).ticks, engine::DateTime::Kind::Utc);
}

/// Midnight at the start of that calendar day.
inline constexpr engine::DateTime GetDayDateTime(engine::DateTime date) {
    return engine::DateTime(date.Date().ticks);
}

/// Uses UTC, since daylight saving time may begin or end before then.
inline engine::TimeSpan TimeUntil(engine::DateTime local) {
    return engine::TheClock().ToUtc(local) - engine::TheClock().UtcNow();
}

/// The time until the end of that local day.
inline engine::TimeSpan TimeToNextDay(engine::DateTime local) {
    return TimeUntil(local.Date() + engine::TimeSpan::FromDays(1));
}

inline constexpr bool IsLater(engine::DateTime first, engine::DateTime second) { return first > second; }

inline constexpr bool IsBetween(engine::DateTime now, engine::DateTime from, engine::DateTime to) {
    return from <= now && now <= to;
}

}  // namespace velmora::util::DateTimeUtil
