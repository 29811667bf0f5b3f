#pragma once

// One rule for every time that the player's state holds, for when the clock was ahead and is right again:
// what lies ahead then counts as another moment. A lower room can't say which one and when
// (rules/ClockAhead.h).
//
// One of the tutorial's keys keeps that moment, and the record that sets it to a number puts the times right.
// Any backend takes that record, but only one that has this rule replays it alike: another keeps the times as
// they were.

#include <optional>

#include "engine/Time.h"
#include "gamedb/model/StoredTimes.h"
#include "gamedb/model/TutorialData.h"

namespace velmora::transaction {

struct PlayerState;

/// The moment, in UTC; none when all is right. The key then holds a number: by how many minutes local time
/// was ahead of UTC when the times were put right.
std::optional<engine::DateTime> AheadSince(const db::TutorialData& keys);

/// All of them pass by.
void SeeTimes(PlayerState& state, db::StoredTimes& times);

/// What lies ahead of now counts as that moment.
void PutTimesRight(PlayerState& state, engine::DateTime utcNow, int localMinutes);

/// The raffle counts the days of one month only, so a clock that is ahead for a moment would forget those
/// that were taken before. They are kept beside it.
void RememberRaffleDays(PlayerState& state);
int RaffleDaysOf(const db::TutorialData& keys, engine::DateTime month, int otherwise);

}  // namespace velmora::transaction
