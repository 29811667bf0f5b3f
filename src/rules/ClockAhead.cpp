#include "rules/ClockAhead.h"

#include "engine/Platform.h"
#include "gamedb/SaveGameManager.h"
#include "gamedb/TimesAhead.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/TutorialManager.h"

namespace velmora {

using engine::DateTime;
using transaction::db::StoredTimes;

void WatchClock() {
    LookAtClock();
    savegame::SaveGameManager& scheduler = savegame::SaveGameManager::Instance();
    const auto look = engine::Callback<>::Of<&LookAtClock>();
    scheduler.RemoveAutoSaveCallback(look);
    scheduler.AddAutoSaveCallback(look);
}

void LookAtClock() {
    const auto& database = transaction::TransactionDBManager::Instance();
    if (!database.IsReady()) return;
    const engine::Clock& clock = engine::TheClock();
    const StoredTimes::Moment now{clock.UtcNow(), clock.LocalNow()};
    const auto since = transaction::AheadSince(database.TutorialData());
    const bool isAhead = database.HasTimesAhead(now);
    if (!isAhead && !since) return;

    TutorialManager& keys = TutorialManager::Instance();
    if (isAhead && (!since || *since > now.utc)) return keys.SetTutorialKey(StoredTimes::kNoticed, now.utc);
    const DateTime noticed(since->ticks, DateTime::Kind::Utc);
    if (isAhead && clock.ToLocal(noticed).Date() == now.local.Date()) return;
    keys.SetTutorialKey(StoredTimes::kNoticed,
                        static_cast<int32_t>(clock.LocalOffset(now.utc).ticks / engine::kTicksPerMinute));
}

}  // namespace velmora
