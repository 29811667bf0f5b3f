#pragma once

// The local calendar days on which the game was played. A player who sets the clock forward plays on future
// days, and takes their daily rewards. Once the clock is right again, each of these future days is moved to a
// day without play: first to those that have passed since the last day played, then to the next ones to come.
// So nobody gets more daily rewards than days have passed, however often they change the clock. And a player
// whose clock was wrong for a month waits only one day, if an earlier day of play shows that this month has
// passed.

#include <cstdint>
#include <set>

#include "engine/Time.h"

namespace velmora {

class PlayedDays {
public:
    /// Reads the stored days.
    PlayedDays();
    void Store() const;

    /// Marks the day as played. First moves future days to the days without play before it.
    void Play(engine::DateTime local);
    int CountAfter(engine::DateTime local) const;

private:
    std::set<int64_t> days;  // counted from year 1
};

}  // namespace velmora
