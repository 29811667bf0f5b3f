/*
 * Chooses the reward list by the length of the current local month and takes the next reward from
 * it by the number already taken. Both that number and the last day come from the saved
 * statistics, so the manager itself holds only the loaded lists. Booking goes through a
 * transaction.
 */
#include "rules/DailyRaffleManager.h"

#include <algorithm>

#include "actions/FreeRewardTransactions.h"
#include "core/config/AsyncConfigLoader.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"

namespace velmora {

using engine::DateTime;
using transaction::TransactionDBManager;

namespace {

const transaction::db::Statistics::DailyRaffleStats& Taken() {
    return TransactionDBManager::Instance().Statistics().dailyRaffle;
}

DateTime Today() { return engine::TheClock().LocalNow().Date(); }

}  // namespace

engine::Routine DailyRaffleManager::InitCo() {
    AsyncConfigLoader<DailyRaffleConfig> loader;
    co_await loader.LoadCo();
    configs = loader.Found();
    co_await engine::EndOfFrame{};
}

const std::vector<DailyRaffleReward>& DailyRaffleManager::GetThisMonthsList() const {
    static const std::vector<DailyRaffleReward> nothing;
    const auto days = static_cast<size_t>(DateTime::DaysInMonth(Today().Year(), Today().Month()));
    for (const auto& config : configs)
        if (config->Rewards.size() == days) return config->Rewards;
    return configs.empty() ? nothing : configs.front()->Rewards;
}

// A last day in the future, after the clock was set back, also makes the reward unavailable.
bool DailyRaffleManager::IsRewardAvailable() const { return Taken().LastDay < Today(); }

int DailyRaffleManager::GetTakenDaysOfThisMonth() const {
    const DateTime month = DateTime::FromDate(Today().Year(), Today().Month(), 1);
    // A count from an earlier month is ignored here, not reset.
    return Taken().CurrentMonth < month ? 0 : Taken().RewardsTaken;
}

std::optional<DailyRaffleReward> DailyRaffleManager::MarkTodaysRewardTaken() {
    const std::vector<DailyRaffleReward>& rewards = GetThisMonthsList();
    if (!IsRewardAvailable() || rewards.empty()) return std::nullopt;
    const int last = static_cast<int>(rewards.size()) - 1;  // for each day beyond the list
    // The count serves as the index: after 4 taken rewards comes index 4, the fifth.
    const DailyRaffleReward reward = rewards[std::clamp(GetTakenDaysOfThisMonth(), 0, last)];

    transaction::DailyRewardTransaction taken;
    // If adding or booking fails, the caller gets no reward that it could show.
    if (!taken.Add(reward.Given()) || !TransactionDBManager::Instance().ApplyTransaction(taken))
        return std::nullopt;
    return reward;
}

}  // namespace velmora
