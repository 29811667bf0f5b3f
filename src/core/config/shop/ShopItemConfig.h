#pragma once

// A single thing that a shop screen sells for the game's own money.

#include "core/ItemTypes.h"
#include "core/ShopTypes.h"
#include "engine/Record.h"

namespace velmora {

class ShopItemConfig : public engine::Record {
public:
    using ShopItemType = velmora::ShopItemType;

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ItemType, Currency, CurrencyAmount));
        f(FIELDS(ItemAmount, TrackingId, IsFreeGift));
    }

    ShopItemType ItemType{};
    int32_t ItemAmount = 0;
    velmora::Currency Currency{};
    int32_t CurrencyAmount = 0;  // the price
    std::string TrackingId;
    bool IsFreeGift = false;
};

}  // namespace velmora
