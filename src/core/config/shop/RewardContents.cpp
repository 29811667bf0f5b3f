#include "core/config/shop/RewardContents.h"

#include "core/config/events/EventRewardListConfig.h"
#include "core/config/ship/ShipPartConfig.h"
#include "core/config/shop/WheelOfFortuneEntryList.h"

namespace velmora {

void RewardContents::Fields(engine::FieldList& f) { f(FIELDS(Currency, ItemType, Amount, ShipPart, Tier)); }

std::optional<Reward> GenericRewardEntry::Given() const {
    if (Type == GenericRewardType::Currency) return Money();
    if (Type == GenericRewardType::Items) return Items();
    return std::nullopt;
}

std::optional<Reward> EventRewardEntry::Given() const {
    if (Type == EventRewardType::Currency) return Money();
    if (Type == EventRewardType::Items) return Items();
    if (Type == EventRewardType::ShipParts && ShipPart) return Fragments();
    return std::nullopt;
}

}  // namespace velmora
