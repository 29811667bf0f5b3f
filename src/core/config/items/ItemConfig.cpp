/*
 * Reads how currencies and items are presented and complains when two records describe the same
 * one.
 */
#include "core/config/items/ItemConfig.h"

#include "core/config/ConfigIndexManager.h"

namespace velmora {

REGISTER_RECORD(ItemConfig);

void ItemConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Type, Image, Name));
    f(FIELDS(Currency, ItemType, SmallImage, GreyImage, HudParticle, HudParticleTarget, Description));
}

void ItemConfig::Check(std::vector<std::string>& complaints) const {
    for (const auto& other : ConfigIndexManager::LoadAll<ItemConfig>()) {
        if (other.get() == this || other->Type != Type) continue;
        // Two currencies are the same by Currency, records of another shared type by ItemType. The
        // field that isn't compared may differ without effect.
        const bool isSame =
            Type == EventRewardType::Currency ? other->Currency == Currency : other->ItemType == ItemType;
        if (isSame) complaints.push_back("\"" + other->Path() + "\" describes the same");
    }
}

}  // namespace velmora
