#include "core/config/items/ItemConfig.h"

#include "core/config/ConfigIndexManager.h"

namespace velmora {

REGISTER_RECORD(ItemConfig);

void ItemConfig::Fields(engine::FieldList& f) {
    f.Required("Type", Type);
    f("Currency", Currency);
    f("ItemType", ItemType);
    f.Required("Image", Image);
    f("SmallImage", SmallImage);
    f("GreyImage", GreyImage);
    f("HudParticle", HudParticle);
    f("HudParticleTarget", HudParticleTarget);
    f.Required("Name", Name);
    f("Description", Description);
}

void ItemConfig::Check(std::vector<std::string>& complaints) const {
    for (const auto& other : ConfigIndexManager::LoadAll<ItemConfig>()) {
        if (other.get() == this || other->Type != Type) continue;
        const bool isSame =
            Type == EventRewardType::Currency ? other->Currency == Currency : other->ItemType == ItemType;
        if (isSame) complaints.push_back("\"" + other->Path() + "\" describes the same");
    }
}

}  // namespace velmora
