#pragma once

// Sees every time in the player's state that was read from the device's own clock. That clock can be wrong:
// what was written down while it was ahead lies in the future once it is right again. Each part hands its
// times over, so that one rule holds for all of them (gamedb/TimesAhead.h). Times that the backend told are
// none of its business.

#include <algorithm>
#include <cstdint>

#include "engine/Time.h"

namespace velmora::transaction::db {

class StoredTimes {
public:
    /// The tutorial key that keeps when times were noticed that lie ahead.
    static constexpr const char* kNoticed = "TIMES_AHEAD";

    /// What the clock told at once, here and everywhere.
    struct Moment {
        engine::DateTime utc, local;
    };

    /// Looks for times that lie ahead of now.
    explicit StoredTimes(const Moment& now) : now(now) {}
    /// Puts another moment in their place, too.
    StoredTimes(const Moment& now, const Moment& instead) : now(now), instead(instead), replaces(true) {}

    bool HasAhead() const { return hasAhead; }

    void Utc(engine::DateTime& time) { See(time, now.utc, instead.utc); }
    void Utc(int32_t& unixSeconds) { See(unixSeconds, now.utc, instead.utc); }
    /// A day of the player's own calendar.
    void Day(engine::DateTime& time) { See(time, now.local, instead.local.Date()); }
    void Day(int32_t& unixSeconds) { See(unixSeconds, now.local, instead.local.Date()); }
    /// Nobody knows which of the two it is.
    void Any(engine::DateTime& time) { See(time, std::max(now.utc, now.local), instead.utc); }
    /// What ends that long after its start keeps its length.
    void Utc(engine::DateTime& start, engine::DateTime& end);

private:
    void See(engine::DateTime& time, engine::DateTime clock, engine::DateTime other);
    void See(int32_t& unixSeconds, engine::DateTime clock, engine::DateTime other);

    Moment now, instead;
    bool replaces = false, hasAhead = false;
};

}  // namespace velmora::transaction::db
