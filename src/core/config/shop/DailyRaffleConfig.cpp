#include "core/config/shop/DailyRaffleConfig.h"

namespace velmora {

REGISTER_RECORD(DailyRaffleConfig);

void DailyRaffleConfig::Check(std::vector<std::string>& complaints) const {
    if (Rewards.size() < 28 || Rewards.size() > 31)
        complaints.push_back("no month has " + std::to_string(Rewards.size()) + " days");
    for (const DailyRaffleReward& reward : Rewards)
        if (reward.Type == DailyRaffleRewardType::Credits)
            complaints.push_back("the raffle can't give credits");
}

}  // namespace velmora
