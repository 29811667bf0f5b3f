/*
 * Books sessions and the earnings of the time away. LastIdleReward is the point up to which time
 * has been paid: suspending moves it, IsEarned measures a claim against it, and an offline record
 * moves it on to the time the reward was taken. The v2 records let it move only forward, the older
 * ones set it as stored. Session records work apart from this and add up PlayTime.
 */
#include "actions/SessionTransactions.h"

#include <algorithm>

#include "engine/Numbers.h"
#include "gamedb/TransactionDB.h"
#include "gamedb/TransactionV1Manager.h"

namespace velmora::transaction {

using engine::DateTime;
using engine::ToInteger;

namespace {
// Old and new versions have their own type numbers, so each stored record is booked by its own
// rule.
const RegisterTransaction<OfflineProgressionTransaction> kOfflineProgression{
    TransactionV1Type::OfflineProgression};
const RegisterTransaction<OfflineProgressionTransaction_v2> kOfflineProgression2{
    TransactionV1Type::OfflineProgression_v2};
const RegisterTransaction<SuspendTransaction> kSuspend{TransactionV1Type::Suspend};
const RegisterTransaction<SuspendTransaction_v2> kSuspend2{TransactionV1Type::Suspend_v2};
const RegisterTransaction<SessionTransaction> kSession{TransactionV1Type::Session};
}  // namespace

void OfflineReward::SetDarkMatter(double collectedDarkMatter, double enemiesKilled, double bossesKilled,
                                  int sector, int killedEnemiesInSector) {
    this->collectedDarkMatter = collectedDarkMatter;
    this->enemiesKilled = enemiesKilled;
    this->bossesKilled = bossesKilled;
    // The sector and its kills are where the player ends up, not increments; Book sets them as
    // they are.
    this->sector = sector;
    this->killedEnemiesInSector = killedEnemiesInSector;
}

bool OfflineReward::IsEarned(const TransactionDB& db) const {
    // No time has to have passed for a time warp, but an item must be there for Book to take.
    if (isTimeWarp) return db.Inventory.Consumables.GetItemCount(timeWarpItem) > 0;
    // Truncated to ticks, so that rounding can't refuse a claim for exactly the time that has passed.
    const auto claimed = ToInteger<int64_t>(PaidTime(idleTime) * engine::kTicksPerSecond);
    // Last paid at 10:00:00 and taken at 10:05:00, a claim of 300 seconds passes and one of 301 is
    // refused.
    return (takenAt - db.Statistics.progress.LastIdleReward).ticks >= claimed;
}

void OfflineReward::Book(TransactionDB& db) const {
    db::Statistics& statistics = db.Statistics;
    // PaidTime is applied again because a record filled through Fields didn't pass through
    // SetIdleTime. It turns 0.05 into 0 and leaves 0.1 as it is.
    db.ShipData.boosts.ReduceTemporaryBoostTime(PaidTime(idleTime));
    db.Inventory.Currencies.Credits += credits;
    statistics.currencies.Credits.AddSectorValue(credits);
    statistics.currencies.Credits.MergeSectorToDimension();
    if (adWatched) ++statistics.ads.offline;
    db.Inventory.Currencies.CollectedDarkMatter += collectedDarkMatter;
    statistics.kills.boss += ToInteger<uint64_t>(bossesKilled);
    statistics.kills.enemies += ToInteger<uint64_t>(enemiesKilled);
    statistics.progress.SetSector(sector);
    statistics.progress.KilledEnemiesInSector = killedEnemiesInSector;
    CollectItem(db, ConsumableItemType::Scrap, scrap);
    CollectFragments(db, fragments);
    if (isTimeWarp) db.Inventory.Consumables.ReduceItemCount(timeWarpItem, 1);
}

void OfflineProgressionTransaction_v2::Apply(TransactionDB& db, bool) {
    Book(db);
    DateTime& paidUntil = db.Statistics.progress.LastIdleReward;
    // If time is paid until 12:00 and this record says 11:30, 12:00 stays, so the half hour can't
    // be claimed again.
    paidUntil = std::max(paidUntil, takenAt);
}

void OfflineProgressionTransaction::Apply(TransactionDB& db, bool) {
    Book(db);
    db.Statistics.progress.LastIdleReward = takenAt;
}

void SuspendTransaction_v2::Apply(TransactionDB& db, bool) {
    DateTime& paidUntil = db.Statistics.progress.LastIdleReward;
    paidUntil = std::max(paidUntil, suspendedAt);
}

void SuspendTransaction::Apply(TransactionDB& db, bool) {
    db.Statistics.progress.LastIdleReward = suspendedAt;
}

void SessionTransaction::Apply(TransactionDB& db, bool) {
    db::Statistics::Progress& progress = db.Statistics.progress;
    // The record's own timestamp, not the current clock, so applying it later gives the same play
    // time.
    const DateTime now(timestamp, DateTime::Kind::Utc);
    // A second start without an end between them replaces the first, and the time before it isn't
    // counted.
    if (type == Type::SessionStart) progress.LastSessionStart = now;
    if (type != Type::SessionEnd) return;
    const auto seconds = progress.SessionTime(now);
    if (!seconds) return;  // an end without a start
    progress.PlayTime += *seconds;
    // Clears the start, so that another end finds none and adds nothing.
    progress.LastSessionStart = {};
}

}  // namespace velmora::transaction
