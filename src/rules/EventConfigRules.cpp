// Functions of the event configuration that need the player's data. They are declared in core, but defined
// here, since core doesn't depend on that data.

#include <algorithm>
#include <cmath>

#include "core/config/events/EventConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "gamedb/model/ShipData.h"
#include "gamedb/model/Statistics.h"

namespace velmora {

using transaction::db::ShipData;
using transaction::db::Statistics;

int32_t EventConfig::GetEventBossRewardIdx(const Statistics& statistics) const {
    return BossRewards ? statistics.eventProgress.GetTakenBossRewardIdx(BossRewards->Id) : 0;
}

EventRewardEntry EventRewardEntry::GetExchangedEntry(const ShipData& shipData) const {
    if (Type != EventRewardType::ShipParts || !ShipPart ||
        shipData.fragments.GetCount(ShipPart->Id) < ShipPart->Modifier.MaxFragments())
        return *this;
    EventRewardEntry tokens;
    tokens.Type = EventRewardType::Items;
    tokens.ItemType = ConsumableItemType::ShipToken_Advanced;
    tokens.Amount = std::clamp(std::floor(Amount / 3), 1.0, 3.0);
    return tokens;
}

std::vector<EventRewardEntry> EventReward::GetRewards(const ShipData& shipData) const {
    std::vector<EventRewardEntry> exchanged;
    for (const EventRewardEntry& entry : Rewards) exchanged.push_back(entry.GetExchangedEntry(shipData));
    return exchanged;
}

}  // namespace velmora
