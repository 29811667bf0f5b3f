#pragma once

// What the wheel of fortune can give, and how likely each of it is.

#include <memory>
#include <vector>

#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "engine/Fields.h"

namespace velmora {

class ShipPartConfig;

/// Something to win: money, items, or a part of the ship at once.
struct GenericRewardEntry {
    GenericRewardType Type{};
    velmora::Currency Currency{};
    ConsumableItemType ItemType{};
    double Amount = 0;
    std::shared_ptr<ShipPartConfig> ShipPart;
    int32_t Tier = 0;

    void Fields(engine::FieldList& f);
};

struct WheelOfFortuneEntry {
    float Chance = 0;  // weight
    GenericRewardEntry Reward;

    void Fields(auto& f) {
        f.Required("Chance", Chance);
        f.Required("Reward", Reward);
    }
};

struct WheelOfFortuneEntryList {
    std::vector<WheelOfFortuneEntry> Entries;  // one at least

    void Fields(auto& f) { f("Entries", Entries); }
    /// The entry for a throw from 0 up to, not including, 1.
    const WheelOfFortuneEntry& Draw(float rnd) const;
};

}  // namespace velmora
