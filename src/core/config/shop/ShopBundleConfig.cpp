/*
 * Decides whether a bundle is on sale and for how long, and translates its entries into the
 * consumables that the player gets. One table ties each sellable type to its category and its
 * consumable, and both GetItems and GetConsumable search it. Timing chooses which of Event and
 * SpecificTiming counts; the other is ignored even if it is set.
 */
#include "core/config/shop/ShopBundleConfig.h"

#include "engine/Numbers.h"

namespace velmora {

REGISTER_RECORD(ShopBundleConfig);

namespace {

using Type = ShopBundleItemType;
using Category = ShopBundleItemCategory;
using Item = ConsumableItemType;

// A type without a row here is skipped by GetItems and gives None in GetConsumable, so a new type
// needs a row.
constexpr struct {
    Type type;
    Category category;
    Item item;
} kShopItems[] = {
    {Type::Credits_x2_4h, Category::Credits_x2, Item::Credits_x2_4h},
    {Type::Credits_x2_12h, Category::Credits_x2, Item::Credits_x2_12h},
    {Type::MG_Damage_x2_4h, Category::MG_Damage_x2, Item::MG_Damage_x2_4h},
    {Type::MG_Damage_x2_12h, Category::MG_Damage_x2, Item::MG_Damage_x2_12h},
    // These two names are wrong: the hyper drives last 120 seconds and 4 minutes.
    {Type::HyperDrive_150s, Category::HyperDrive, Item::HyperDrive_120sec},
    {Type::HyperDrive_5min, Category::HyperDrive, Item::HyperDrive_4min},
    {Type::BountyRush_5, Category::BountyRush, Item::BountyRush_x5},
    {Type::RepairKit, Category::RepairKit, Item::RepairKit},
    {Type::TimeWarp_4h, Category::TimeWarp, Item::TimeWarp_4h},
    {Type::TimeWarp_12h, Category::TimeWarp, Item::TimeWarp_12h},
    {Type::Scrap, Category::Scrap, Item::Scrap},
    {Type::ShipToken_Advanced, Category::ShipToken_Advanced, Item::ShipToken_Advanced},
    {Type::ShipToken_Ultimate, Category::ShipToken_Ultimate, Item::ShipToken_Ultimate},
    {Type::Regular_EP_Doubler, Category::Regular_EP_Doubler, Item::Regular_EP_Doubler},
};

}  // namespace

void ShopBundleConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Currency, Amount, Items));
    f(FIELDS(TrackingId, Timing, Event, SpecificTiming));
}

bool ShopBundleConfig::IsActive() const {
    switch (Timing) {
        case TimingType::Disabled:
            return false;
        case TimingType::Specific:
            // A bundle whose timing is absent is not on sale, rather than on sale without end. The
            // same holds for an absent event below.
            return SpecificTiming && SpecificTiming->IsActive();
        case TimingType::Event:
            return Event && Event->IsActive();
        case TimingType::None:
            return true;
    }
    // Reached only with a Timing value that no case names; it counts as untimed.
    return true;
}

// A bundle without a time limit gets a default TimeSpan, as does one whose timing is absent, so
// IsTimed has to tell whether the result means anything.
engine::TimeSpan ShopBundleConfig::TimeLeft() const {
    if (Timing == TimingType::Specific && SpecificTiming) return SpecificTiming->TimeLeft();
    if (Timing == TimingType::Event && Event) return Event->TimeLeft();
    return {};
}

ShopBundleConfig::CategoryItems ShopBundleConfig::GetItems(ShopItemCategories category) const {
    CategoryItems found;
    for (const Entry& entry : Items)
        for (const auto& known : kShopItems) {
            if (known.type != entry.Type || known.category != category) continue;
            found.items.emplace_back(known.item, entry.Amount);
            // Each amount becomes a whole number before it is added, while the pair above keeps
            // the exact one. Entries of 2 and 3 in one category give a count of 5.
            found.count += engine::ToInteger<int32_t>(entry.Amount);
        }
    return found;
}

ConsumableItemType ShopBundleConfig::GetConsumable(ShopItemType type) {
    for (const auto& known : kShopItems)
        if (known.type == type) return known.item;
    return ConsumableItemType::None;
}

ShopBundleConfig::json ShopBundleConfig::GetJson() const {
    // The values follow the order of the members of json, so reordering those would mix them up.
    // TrackingId fills both of its text fields.
    json bundle{TrackingId, TrackingId, static_cast<int32_t>(Currency), Amount, {}};
    for (const Entry& entry : Items) bundle.Items.push_back({static_cast<int32_t>(entry.Type), entry.Amount});
    return bundle;
}

}  // namespace velmora
