/*
 * Moves stored times that lie in the future back to the moment kept under kNoticed. CorrectTimes
 * gets that moment from AheadSince and has VisitTimes hand the state's times to a StoredTimes. It
 * then puts the raffle right, using the counts per month that RememberRaffleDays has stored as
 * tutorial keys.
 */
#include "gamedb/TimesAhead.h"

#include <string>

#include "gamedb/TransactionDB.h"

using engine::DateTime;

namespace velmora::transaction {

namespace {

/// "DAILY_RAFFLE_2026_7"
std::string RaffleKey(DateTime month) {
    return "DAILY_RAFFLE_" + std::to_string(month.Year()) + "_" + std::to_string(month.Month());
}

DateTime MonthOf(DateTime day) { return DateTime::FromDate(day.Year(), day.Month(), 1); }

}  // namespace

std::optional<DateTime> AheadSince(const db::TutorialData& keys) {
    const std::string key = db::StoredTimes::kNoticed;
    // Asks for a DateTime, so the number that the key holds after a repair doesn't start another
    // one.
    if (!keys.ExistsTutorialKey<DateTime>(key)) return std::nullopt;
    return keys.GetTutorialKey<DateTime>(key, {});
}

void VisitTimes(PlayerState& state, db::StoredTimes& times) {
    state.Inventory.Times(times);
    state.Statistics.Times(times);
    state.TutorialData.Times(times);
}

void CorrectTimes(PlayerState& state, DateTime utcNow, int localMinutes) {
    const auto since = AheadSince(state.TutorialData);
    if (!since) return;
    const engine::TimeSpan offset{localMinutes * engine::kTicksPerMinute};
    // Both moments are given in UTC and in local time: with localMinutes = 120, 10:00 UTC is 12:00
    // local.
    const db::StoredTimes::Moment now{utcNow, utcNow + offset}, noticed{*since, *since + offset};
    db::StoredTimes times(now, noticed);
    VisitTimes(state, times);

    auto& raffle = state.Statistics.dailyRaffle;
    if (raffle.CurrentMonth <= now.local) return;
    raffle.CurrentMonth = MonthOf(noticed.local);
    // The month must be set first, as it selects the key. If the raffle stood at September and the
    // clock was noticed on 15 July 2026, the month becomes 1 July and the count comes from
    // DAILY_RAFFLE_2026_7, or is 0 without that key.
    raffle.RewardsTaken = RaffleDaysOf(state.TutorialData, raffle.CurrentMonth, 0);
}

void RememberRaffleDays(PlayerState& state) {
    const auto& raffle = state.Statistics.dailyRaffle;
    // A count of 0 isn't stored, so it can't overwrite what the month's key already holds.
    if (raffle.RewardsTaken > 0)
        state.TutorialData.SetTutorialKey(RaffleKey(raffle.CurrentMonth), raffle.RewardsTaken);
}

int RaffleDaysOf(const db::TutorialData& keys, DateTime month, int otherwise) {
    return keys.GetTutorialKey<int32_t>(RaffleKey(month), otherwise);
}

}  // namespace velmora::transaction
