#pragma once

// What a reward of an event and a prize of the wheel of fortune have in common. Each adds its own kinds to
// choose from.

#include <memory>
#include <optional>

#include "core/Reward.h"
#include "core/ShopTypes.h"
#include "engine/Record.h"

namespace velmora {

class ShipPartConfig;

/// Which of these fields are used depends on the type of the reward.
struct RewardContents {
    Reward Money() const { return {Currency, Amount}; }
    Reward Items() const { return {ItemType, Amount}; }
    Reward Fragments() const { return {ShipPart.get(), Amount}; }

    velmora::Currency Currency{};
    ConsumableItemType ItemType{};
    double Amount = 0;
    std::shared_ptr<ShipPartConfig> ShipPart;
    int32_t Tier = 0;

    void Fields(engine::FieldList& f);
};

/// All that such entries give.
template <class Entries>
Rewards RewardsOf(const Entries& entries) {
    Rewards rewards;
    for (const auto& entry : entries)
        if (const auto given = entry.Given()) rewards.push_back(*given);
    return rewards;
}

}  // namespace velmora
