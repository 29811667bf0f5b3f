#pragma once

// One rule for every time that the player's state holds, for when the clock was ahead and is right again.
// Such a time holds for the rest of the day on which that is noticed: nothing is earned by turning the clock
// forth and back. From the next day on it counts as the moment at which it was noticed: an honest player
// waits for a day at most.
//
// The tutorial's keys keep the moment. Every backend and every stored log understands them.

#include <optional>

#include "engine/Time.h"
#include "gamedb/model/StoredTimes.h"
#include "gamedb/model/TutorialData.h"

namespace velmora::transaction {

struct PlayerState;

/// When, in UTC, times were noticed that lie ahead; none when all is right. The key then holds a number: by
/// how many minutes local time was ahead of UTC when they were put right.
std::optional<engine::DateTime> AheadSince(const db::TutorialData& keys);

/// All of them pass by.
void SeeTimes(PlayerState& state, db::StoredTimes& times);

/// What lies ahead of that moment now counts as the one at which it was noticed.
void PutTimesRight(PlayerState& state, engine::DateTime utcNow, int localMinutes);

/// The raffle counts the days of one month only, so a clock that is ahead for a moment would forget those
/// that were taken before. They are kept beside it.
void RememberRaffleDays(PlayerState& state);
int RaffleDaysOf(const db::TutorialData& keys, engine::DateTime month, int otherwise);

}  // namespace velmora::transaction
