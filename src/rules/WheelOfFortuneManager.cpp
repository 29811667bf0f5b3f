#include "rules/WheelOfFortuneManager.h"

#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

namespace velmora {

namespace {

engine::DateTime LastFreeDay(const std::string& wheel) {
    return transaction::TransactionDBManager::Instance().Statistics().wheelOfFortune.Get(wheel).lastUsed;
}

}  // namespace

bool WheelOfFortuneManager::IsFreeSpinavailable(const std::string& id) const {
    return engine::TheClock().LocalNow().Date() > LastFreeDay(id);
}

engine::TimeSpan WheelOfFortuneManager::GetTimeTillNextFreeSpin(const std::string& id) const {
    if (IsFreeSpinavailable(id)) return {};
    return LastFreeDay(id) + engine::TimeSpan::FromDays(1) - engine::TheClock().LocalNow();
}

}  // namespace velmora
