#include "core/config/events/EventMapConfig.h"

namespace velmora {

REGISTER_RECORD(EventMapConfig);

std::vector<AnyWeakReference> EventMapConfig::GetWeakReferences() const {
    std::vector<AnyWeakReference> references;
    for (const EventMapEntry& entry : MapStructure)
        if (entry.Type == EventMapEntryTypes::Boss) references.push_back(entry.BossGroup);
    return references;
}

const EventMapEntry* EventMapConfig::GetEntry(int32_t idx) const {
    const auto index = static_cast<size_t>(idx);  // negative ones become huge
    return index < MapStructure.size() ? &MapStructure[index] : nullptr;
}

void EventMapConfig::Check(std::vector<std::string>& complaints) const {
    for (const EventMapEntry& entry : MapStructure) {
        if (entry.Type == EventMapEntryTypes::Boss && !entry.BossGroup.IsAssigned())
            complaints.push_back("a boss of the map has no \"BossGroup\"");
        if (entry.Type == EventMapEntryTypes::RewardBox && entry.Rewards.empty())
            complaints.push_back("a reward box of the map is empty");
    }
}

}  // namespace velmora
