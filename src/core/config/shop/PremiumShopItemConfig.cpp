/*
 * Registers the premium item record, lists its fields, checks its store ids and finds what the
 * item gives at present. The header's getters go through Current, so an active replacement changes
 * the contents while the id stays that of this item.
 */
#include "core/config/shop/PremiumShopItemConfig.h"

#include "core/config/SanityChecks.h"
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
    // Empty ids are skipped, or items without an id in a store would be reported as duplicates of
    // each other.
    if (!GooleId.empty()) CheckUnique(*this, &PremiumShopItemConfig::GooleId, "GooleId", complaints);
    if (!AppleId.empty()) CheckUnique(*this, &PremiumShopItemConfig::AppleId, "AppleId", complaints);
    if (!AmazonId.empty()) CheckUnique(*this, &PremiumShopItemConfig::AmazonId, "AmazonId", complaints);
}

const PremiumShopItemConfig& PremiumShopItemConfig::Current() const {
    // Order decides between several active replacements, and one without an item is passed over.
    // This is evaluated at each call, so a caller that needs amounts that belong together should
    // keep one result and read its fields; the result's own getters would apply its replacements.
    for (const EventReplacement& replacement : Replacements)
        if (replacement.ShopItem && replacement.IsActive()) return *replacement.ShopItem;
    return *this;
}

double PremiumShopItemConfig::GetAmount(ConsumableItemType type) const {
    // Searches the items of the active replacement, if there is one. Entries of 5 and 3 of the
    // same type give 5, not 8, and a type that isn't listed gives 0.
    for (const ItemListEntry& item : GetItems())
        if (item.Type == type) return item.Amount;
    return 0;
}

}  // namespace velmora
