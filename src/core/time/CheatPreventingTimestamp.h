#pragma once

// A moment, such as when the player left. The time since then is never less than 0, and no update moves it
// back: turning the clock to and fro wins nothing.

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
    /// Gives the seconds till now, and counts from now on.
    double UpdateTimeStamp() {
        const double seconds = GetSecondsTillNow();
        timestamp = std::max(timestamp, engine::TheClock().UtcNow());
        return seconds;
    }

private:
    engine::DateTime timestamp;
};

}  // namespace velmora::util
