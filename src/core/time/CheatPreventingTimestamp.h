#pragma once

// A moment, such as when the player left. The time since then is never negative, and updates never move the
// moment back, so that the player gains nothing by changing the device's clock.

#include <algorithm>

#include "engine/Platform.h"

namespace velmora::util {

class CheatPreventingTimestamp {
public:
    CheatPreventingTimestamp() = default;
    explicit CheatPreventingTimestamp(engine::DateTime timestamp) : timestamp(timestamp) {}

    engine::DateTime GetTimestamp() const { return timestamp; }
    double GetSecondsTillNow() const {
        return std::max((engine::TheClock().UtcNow() - timestamp).Seconds(), 0.0);
    }
    /// Returns the seconds until now, and starts again from now.
    double UpdateTimeStamp() {
        const double seconds = GetSecondsTillNow();
        timestamp = std::max(timestamp, engine::TheClock().UtcNow());
        return seconds;
    }

private:
    engine::DateTime timestamp;
};

}  // namespace velmora::util
