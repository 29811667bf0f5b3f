#pragma once

// The days on which the game was played, as the player's own calendar told them. Who sets the clock forth
// plays on days that haven't come yet and takes what they give. Once the clock is right again, those days
// take the place of others: first of those that have passed meanwhile, then of the next to come. So nobody
// gets more than the days have given, however often they turn the clock; and a clock that went wrong for a
// month leaves only one day to wait for, if a day before it tells that this month has passed.

#include <cstdint>
#include <set>

#include "engine/Time.h"

namespace velmora {

class PlayedDays {
public:
    /// As they are stored.
    PlayedDays();
    /// Keeps what has changed.
    void Store() const;

    /// That day is played. The free ones since the last one before it are used up by those that lie ahead.
    void Play(engine::DateTime local);
    int CountAfter(engine::DateTime local) const;

private:
    std::set<int64_t> days;  // since year 1
};

}  // namespace velmora
