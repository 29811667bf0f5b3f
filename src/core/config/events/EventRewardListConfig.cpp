#include "core/config/events/EventRewardListConfig.h"

#include <algorithm>

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

REGISTER_RECORD(EventRewardListConfig);

void EventRewardEntry::Fields(engine::FieldList& f) {
    f.Required("Type", Type);
    f("Currency", Currency);
    f("ItemType", ItemType);
    f("Amount", Amount);
    f("ShipPart", ShipPart);
    f("Tier", Tier);
}

const EventReward* EventRewardListConfig::GetNearest(int32_t idx) const {
    if (RewardList.empty()) return nullptr;
    return &RewardList[static_cast<size_t>(std::clamp(idx, 0, static_cast<int32_t>(RewardList.size()) - 1))];
}

void EventRewardListConfig::Check(std::vector<std::string>& complaints) const {
    if (RewardList.empty()) complaints.push_back("the list has no rewards");
    for (const EventReward& step : RewardList) {
        if (step.Rewards.empty()) complaints.push_back("a step gives nothing");
        for (const EventRewardEntry& entry : step.Rewards) {
            const bool isPart =
                entry.Type == EventRewardType::UnlockedShipPart || entry.Type == EventRewardType::ShipParts;
            if (isPart && !entry.ShipPart) complaints.push_back("which ship part? \"ShipPart\" is missing");
        }
    }
}

}  // namespace velmora
