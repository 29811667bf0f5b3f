/*
 * Compares stored times with the device's clock and keeps under one tutorial key when times in the
 * future were noticed. WatchClock starts the checks and registers them for frames and automatic
 * saves; both ways lead to LookAtClock, which notes the moment, lets the wait run or ends it. They
 * share the local day in lastLook, so a frame does little more than compare dates until the day
 * changes.
 */
#include "rules/ClockAhead.h"

#include <algorithm>
#include <utility>

#include "core/time/TimeManager.h"
#include "engine/Platform.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TimesAhead.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/PlayedDays.h"
#include "rules/TutorialManager.h"

namespace velmora {

using engine::DateTime;
using engine::TimeSpan;
using transaction::TransactionDBManager;
using transaction::db::StoredTimes;

namespace {

DateTime lastLook;  // the local day of the last check

/// Runs in every frame: a player may set the clock forward, take the daily rewards and set it back at once.
void LookOnNewDay(float) {
    // Compares with != because the date can also go back.
    if (engine::TheClock().LocalNow().Date() != lastLook) LookAtClock();
}

/// When the wait ends for times in the future that were noticed at that moment.
DateTime EndOfWait(DateTime noticed, const PlayedDays& days) {
    const int ahead = days.CountAfter(engine::TheClock().ToLocal(noticed));
    // A count of 0 still gives one day, a count of 3 gives three.
    return noticed + TimeSpan::FromDays(std::max(ahead, 1));
}

}  // namespace

void WatchClock() {
    lastLook = {};  // another saved game may have been loaded
    LookAtClock();
    savegame::SaveGameManager& scheduler = savegame::SaveGameManager::Instance();
    const auto look = engine::Callback<>::Of<&LookAtClock>();
    // Removed first, so that a second call doesn't leave the callback registered twice.
    scheduler.RemoveAutoSaveCallback(look);
    scheduler.AddAutoSaveCallback(look);
    const auto everyFrame = engine::Callback<float>::Of<&LookOnNewDay>();
    TimeManager::Instance().RemoveRealtimeCallback(everyFrame);
    TimeManager::Instance().AddRealtimeCallback(everyFrame);
}

void LookAtClock() {
    const TransactionDBManager& database = TransactionDBManager::Instance();
    // Leaves lastLook alone, so after WatchClock the frame callback tries again until the database
    // is ready.
    if (!database.IsReady() || database.LatestLiveTransaction() == 0) return;
    const engine::Clock& clock = engine::TheClock();
    const StoredTimes::Moment now{clock.UtcNow(), clock.LocalNow()};
    const bool isNewDay = std::exchange(lastLook, now.local.Date()) != now.local.Date();
    const bool isAhead = database.HasTimesAhead(now);
    const std::optional<DateTime> noticed = transaction::AheadSince(database.TutorialData());
    if (!isNewDay && !isAhead && !noticed) return;
    // A noted moment that itself lies in the future doesn't count; if times are ahead, the present
    // one replaces it below.
    const bool isNoticed = noticed && *noticed <= now.utc;
    TutorialManager& keys = TutorialManager::Instance();
    PlayedDays days;
    if (isAhead && isNoticed) {
        const DateTime end = EndOfWait(*noticed, days);
        if (now.utc < end) return;
        days.Play(clock.ToLocal(end));
        keys.SetTutorialKey(StoredTimes::kNoticed, end);
    }
    days.Play(now.local);
    days.Store();
    if (isAhead && !isNoticed) return keys.SetTutorialKey(StoredTimes::kNoticed, now.utc);
    // The moment gives way to a plain number, the local offset in minutes: two hours become 120.
    if (noticed)
        keys.SetTutorialKey(StoredTimes::kNoticed,
                            static_cast<int32_t>(clock.LocalOffset(now.utc).ticks / engine::kTicksPerMinute));
}

TimeSpan TimeUntil(DateTime local) { return engine::TheClock().ToUtc(local) - engine::TheClock().UtcNow(); }

TimeSpan TimeToNextDay(DateTime lastTaken) {
    const engine::Clock& clock = engine::TheClock();
    const auto noticed = transaction::AheadSince(TransactionDBManager::Instance().TutorialData());
    // Noticed on Monday at 10:00 with a count of 0, the wait ends on Tuesday at 10:00, and the
    // reward returns at the midnight that begins Wednesday, after 38 hours.
    if (lastTaken > clock.LocalNow() && noticed)
        lastTaken = std::min(lastTaken, clock.ToLocal(EndOfWait(*noticed, PlayedDays())));
    return std::max(TimeUntil(lastTaken.Date() + TimeSpan::FromDays(1)), TimeSpan());
}

}  // namespace velmora
