/*
 * Decides from the stored day of a wheel's last free turn whether the next one is free, and books
 * turns as transactions.
 */
#include "rules/WheelOfFortuneManager.h"

#include "actions/FreeRewardTransactions.h"
#include "core/DateTimeUtil.h"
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
    // Compares with today's midnight: a turn on 3 May at 23:50 allows another from 4 May at 0:00.
    // If the clock is set back, none is free.
    return LastFreeDay(id) < engine::TheClock().LocalNow().Date();
}

engine::TimeSpan WheelOfFortuneManager::GetTimeTillNextFreeSpin(const std::string& id) const {
    if (IsFreeSpinavailable(id)) return {};
    return util::DateTimeUtil::TimeToNextDay(LastFreeDay(id));
}

bool WheelOfFortuneManager::Spin(const std::string& id, const Reward& won, ConsumableItemType price,
                                 int amount) const {
    transaction::WheelOfFortuneTransaction spin(id, engine::TheClock().LocalNow());
    IsFreeSpinavailable(id) ? spin.SetFreeDraw() : spin.SetItemDraw(price, amount);
    // If the prize can't be added, nothing is booked and no price is paid.
    return spin.Add(won) && transaction::TransactionDBManager::Instance().ApplyTransaction(spin);
}

}  // namespace velmora
