#include "core/config/shop/RewardContents.h"

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

void RewardContents::Fields(engine::FieldList& f) {
    f("Currency", Currency);
    f("ItemType", ItemType);
    f("Amount", Amount);
    f("ShipPart", ShipPart);
    f("Tier", Tier);
}

}  // namespace velmora
