#pragma once

// The calendar of daily rewards. A player takes one each day, in the order of the month's list: a player who
// comes only every other day gets the list's first half, not every other reward.

#include <memory>
#include <optional>
#include <vector>

#include "core/config/shop/DailyRaffleConfig.h"
#include "engine/Routine.h"
#include "rules/Manager.h"

namespace velmora {

class DailyRaffleManager : public Manager<DailyRaffleManager> {
public:
    engine::Routine InitCo();

    /// The list with as many rewards as the month has days, or else the first; empty before they are loaded.
    const std::vector<DailyRaffleReward>& GetThisMonthsList() const;
    bool IsRewardAvailable() const;
    int GetTakenDaysOfThisMonth() const;
    /// Books today's reward. The counters rise only when its card is shown. None when there is nothing to
    /// take.
    std::optional<DailyRaffleReward> MarkTodaysRewardTaken();

private:
    std::vector<std::shared_ptr<DailyRaffleConfig>> configs;
};

}  // namespace velmora
