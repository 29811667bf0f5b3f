#pragma once

// What the daily raffle gives, day by day. There is a list for each length of a month.

#include "core/Reward.h"
#include "core/ShopTypes.h"
#include "engine/Record.h"

namespace velmora {

struct DailyRaffleReward {
    DailyRaffleRewardType Type{};
    double Amount = 0;

    void Fields(auto& f) { f.Required(FIELDS(Type, Amount)); }
    Reward Given() const;
};

class DailyRaffleConfig : public engine::Record {
public:
    using DailyRaffleRewardType = velmora::DailyRaffleRewardType;
    using DailyRaffleReward = velmora::DailyRaffleReward;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(Rewards)); }
    void Check(std::vector<std::string>& complaints) const override;

    std::vector<DailyRaffleReward> Rewards;
};

}  // namespace velmora
