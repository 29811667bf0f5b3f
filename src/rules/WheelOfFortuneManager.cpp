#include "rules/WheelOfFortuneManager.h"

#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/ClockAhead.h"

namespace velmora {

namespace {

engine::DateTime LastFreeDay(const std::string& wheel) {
    return transaction::TransactionDBManager::Instance().Statistics().wheelOfFortune.Get(wheel).lastUsed;
}

}  // namespace

bool WheelOfFortuneManager::IsFreeSpinavailable(const std::string& id) const {
    return IsDailyGiftThere(id, LastFreeDay(id));
}

engine::TimeSpan WheelOfFortuneManager::GetTimeTillNextFreeSpin(const std::string& id) const {
    if (IsFreeSpinavailable(id)) return {};
    const engine::DateTime now = engine::TheClock().LocalNow();
    return now.Date() + engine::TimeSpan::FromDays(1) - now;
}

}  // namespace velmora
