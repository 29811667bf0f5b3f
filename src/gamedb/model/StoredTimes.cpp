/*
 * Compares stored times with the clock, notes in hasAhead whether one lies ahead, and replaces it
 * only if a substitute was given.
 */
#include "gamedb/model/StoredTimes.h"

#include "core/DateTimeUtil.h"

using engine::DateTime;

namespace velmora::transaction::db {

namespace {

/// Smaller differences are ignored, since clocks are corrected by some seconds all the time.
constexpr engine::TimeSpan kClockTolerance{engine::kTicksPerMinute};

}  // namespace

void StoredTimes::See(DateTime& time, DateTime clock, DateTime other) {
    if (time <= clock + kClockTolerance) return;
    hasAhead = true;
    if (replaces) time.ticks = other.ticks;
}

void StoredTimes::See(int32_t& unixSeconds, DateTime clock, DateTime other) {
    DateTime time = util::DateTimeUtil::FromUnixtime(unixSeconds);
    const DateTime before = time;
    See(time, clock, other);
    // Written back only after a replacement, so other values stay exactly as stored.
    if (time != before) unixSeconds = util::DateTimeUtil::ToUnixtime(time);
}

void StoredTimes::Utc(DateTime& start, DateTime& end) {
    const engine::TimeSpan length = end - start;
    const DateTime before = start;
    Utc(start);
    // Only the start is checked: 14:00 to 16:00 moved to 12:00 ends at 14:00.
    if (start != before) end = start + length;
}

}  // namespace velmora::transaction::db
