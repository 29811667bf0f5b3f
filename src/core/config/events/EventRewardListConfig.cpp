/*
 * Turns reward entries into rewards that can be given, finds the step for an index and adapts a
 * list to the Singularity event. The two setters overwrite the entries in place, so whoever shares
 * the record sees the change.
 */
#include "core/config/events/EventRewardListConfig.h"

#include <algorithm>
#include <map>

#include "core/config/ConfigIndexManager.h"
#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

REGISTER_RECORD(EventRewardListConfig);

std::optional<Reward> EventRewardEntry::Given() const {
    if (Type == EventRewardType::Currency) return Money();
    if (Type == EventRewardType::Items) return Items();
    // Fragments need to know their part, so an entry without ShipPart gives nothing, just like a
    // whole part.
    if (Type == EventRewardType::ShipParts && ShipPart) return Fragments();
    return std::nullopt;
}

const EventReward* EventRewardListConfig::GetNearest(int32_t idx) const {
    if (RewardList.empty()) return nullptr;
    // With four steps, index -2 gives the first and index 9 the last, which is index 3.
    return &RewardList[static_cast<size_t>(std::clamp(idx, 0, static_cast<int32_t>(RewardList.size()) - 1))];
}

void EventRewardListConfig::SetSingularityKey() {
    // ItemType is overwritten whatever the Type of the entry, and Type itself stays as it is.
    for (EventReward& step : RewardList)
        for (EventRewardEntry& entry : step.Rewards) entry.ItemType = ConsumableItemType::Singularity_Key;
}

void EventRewardListConfig::SetSingularityParts() {
    const std::map<ShipPartType, std::string> ownParts = {
        {ShipPartType::Cockpit, "c58c5a3a-f18f-4d52-860a-e8e8d1248ae9"},
        {ShipPartType::Jet, "7f2fe571-8765-4083-b7c1-64a598313147"},
        {ShipPartType::Wing, "ec275a1c-8dcc-4bb6-8beb-c2f146b99f8c"},
    };
    for (const auto& part : ConfigIndexManager::LoadAll<ShipPartConfig>()) {
        const auto own = ownParts.find(part->Type);
        // A part is taken only if both its type and its Id match the table. When no loaded part
        // does, entries of that type keep the part they had.
        if (own == ownParts.end() || own->second != part->Id) continue;
        // Only fragment entries with a part of the same type are redirected; a missing part is
        // skipped, as its type can't be read.
        for (EventReward& step : RewardList)
            for (EventRewardEntry& entry : step.Rewards)
                if (entry.Type == EventRewardType::ShipParts && entry.ShipPart &&
                    entry.ShipPart->Type == part->Type)
                    entry.ShipPart = part;
    }
}

void EventRewardListConfig::Check(std::vector<std::string>& complaints) const {
    if (RewardList.empty()) complaints.push_back("the list has no rewards");
    for (const EventReward& step : RewardList) {
        if (step.Rewards.empty()) complaints.push_back("a step gives nothing");
        for (const EventRewardEntry& entry : step.Rewards) {
            // Given() returns nothing for this type, so the player would come away empty-handed.
            if (entry.Type == EventRewardType::UnlockedShipPart)
                complaints.push_back("an event can't give a whole part, only its fragments: \"ShipParts\"");
            if (entry.Type == EventRewardType::ShipParts && !entry.ShipPart)
                complaints.push_back("which ship part? \"ShipPart\" is missing");
        }
    }
}

}  // namespace velmora
