#pragma once

// What a reward of an event and a prize of the wheel of fortune have in common. Each adds its own kinds to
// choose from.

#include <memory>

#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "engine/Record.h"

namespace velmora {

class ShipPartConfig;

/// Which of these counts depends on the kind of reward.
struct RewardContents {
    velmora::Currency Currency{};
    ConsumableItemType ItemType{};
    double Amount = 0;
    std::shared_ptr<ShipPartConfig> ShipPart;
    int32_t Tier = 0;

    void Fields(engine::FieldList& f);
};

}  // namespace velmora
