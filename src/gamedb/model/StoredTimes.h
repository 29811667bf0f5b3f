#pragma once

// Visits every time in the player's state that came from the device's clock. That clock can be wrong: times
// that were stored while it was ahead lie in the future once it has been corrected. Each part passes its
// times to this class, which finds such times and can replace them (gamedb/TimesAhead.h). Times from the
// backend aren't passed.

#include <algorithm>
#include <cstdint>

#include "engine/Time.h"

namespace velmora::transaction::db {

class StoredTimes {
public:
    /// The tutorial key that stores when times in the future were noticed.
    static constexpr const char* kNoticed = "TIMES_AHEAD";

    /// One moment, in UTC and in local time.
    struct Moment {
        engine::DateTime utc, local;
    };

    /// Only looks for times later than now.
    explicit StoredTimes(const Moment& now) : now(now) {}
    /// Also replaces them by another moment.
    StoredTimes(const Moment& now, const Moment& instead) : now(now), instead(instead), replaces(true) {}

    bool HasAhead() const { return hasAhead; }

    void Utc(engine::DateTime& time) { See(time, now.utc, instead.utc); }
    void Utc(int32_t& unixSeconds) { See(unixSeconds, now.utc, instead.utc); }
    /// A day in local time.
    void Day(engine::DateTime& time) { See(time, now.local, instead.local.Date()); }
    void Day(int32_t& unixSeconds) { See(unixSeconds, now.local, instead.local.Date()); }
    /// A time that may be either UTC or local.
    void Any(engine::DateTime& time) { See(time, std::max(now.utc, now.local), instead.utc); }
    /// A time span: when its start is replaced, its end is moved by the same amount.
    void Utc(engine::DateTime& start, engine::DateTime& end);

private:
    void See(engine::DateTime& time, engine::DateTime clock, engine::DateTime other);
    void See(int32_t& unixSeconds, engine::DateTime clock, engine::DateTime other);

    Moment now, instead;
    bool replaces = false, hasAhead = false;
};

}  // namespace velmora::transaction::db
