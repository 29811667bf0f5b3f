#include "core/config/shop/PremiumShopItemConfig.h"

#include "core/config/ConfigIndexManager.h"
#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

REGISTER_RECORD(PremiumShopItemConfig);

void PremiumShopItemConfig::ShipPartListEntry::Fields(engine::FieldList& f) {
    f.Required(FIELDS(ShipPart, Amount));
}

void PremiumShopItemConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id, GooleId, AppleId, AmazonId));
    f(FIELDS(Original, Crystals, DarkMatterPackage, DarkMatterUpgradeCount, PremiumBoostType, Items, Energy,
             ShipParts, Replacements));
}

/// With the same id in a store, one item would be delivered for the other.
void PremiumShopItemConfig::Check(std::vector<std::string>& complaints) const {
    for (const auto& other : ConfigIndexManager::LoadAll<PremiumShopItemConfig>()) {
        if (other->Path() == Path()) continue;
        for (const auto& [name, id] : {std::pair("GooleId", &PremiumShopItemConfig::GooleId),
                                       std::pair("AppleId", &PremiumShopItemConfig::AppleId),
                                       std::pair("AmazonId", &PremiumShopItemConfig::AmazonId)})
            if (!(this->*id).empty() && this->*id == (*other).*id)
                complaints.push_back("\"" + other->Path() + "\" has the same \"" + name + "\"");
    }
}

const PremiumShopItemConfig& PremiumShopItemConfig::Current() const {
    for (const EventReplacement& replacement : Replacements)
        if (replacement.ShopItem && replacement.IsActive()) return *replacement.ShopItem;
    return *this;
}

double PremiumShopItemConfig::GetAmount(ConsumableItemType type) const {
    for (const ItemListEntry& item : GetItems())
        if (item.Type == type) return item.Amount;
    return 0;
}

}  // namespace velmora
