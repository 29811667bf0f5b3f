#pragma once

// Repairs the times in the player's state after the device's clock was ahead and has been corrected: every
// stored time that lies in the future is replaced by one earlier moment. rules/ClockAhead.h decides when this
// happens, and which moment it is.
//
// A tutorial key (StoredTimes::kNoticed) stores that moment, and the transaction that sets the key to a
// number replaces the times. Every backend accepts that transaction, but one without this rule keeps the old
// times in its copy of the player's state.

#include <optional>

#include "engine/Time.h"
#include "gamedb/model/StoredTimes.h"
#include "gamedb/model/TutorialData.h"

namespace velmora::transaction {

struct PlayerState;

/// The moment in that key, in UTC: at first, when the times in the future were noticed; just before the
/// repair, the moment that replaces them. None when there is nothing to repair. After a repair the key holds
/// a number: the offset of local time from UTC in minutes.
std::optional<engine::DateTime> AheadSince(const db::TutorialData& keys);

/// Passes every stored time to `times`.
void VisitTimes(PlayerState& state, db::StoredTimes& times);

/// Replaces every stored time later than now by that moment.
void CorrectTimes(PlayerState& state, engine::DateTime utcNow, int localMinutes);

/// The raffle stores the number of rewards taken for one month only. A clock that is ahead for a moment would
/// start a new month and lose that number, so a tutorial key for each month keeps it, too.
void RememberRaffleDays(PlayerState& state);
int RaffleDaysOf(const db::TutorialData& keys, engine::DateTime month, int otherwise);

}  // namespace velmora::transaction
