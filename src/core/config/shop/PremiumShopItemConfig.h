#pragma once

// What the player buys with real money: one record for each product of the store.

#include "core/BoostTypes.h"
#include "core/HasUUID.h"
#include "core/ItemTypes.h"
#include "core/config/events/EventReplacement.h"
#include "engine/Record.h"

namespace velmora {

class ShipPartConfig;

class PremiumShopItemConfig : public engine::Record, public HasUUID {
public:
    struct ItemListEntry {
        ConsumableItemType Type{};
        double Amount = 0;

        void Fields(auto& f) { f.Required(FIELDS(Type, Amount)); }
    };
    struct EnergyListEntry {
        EnergyTypes Type{};
        int32_t Amount = 0;

        void Fields(auto& f) { f.Required(FIELDS(Type, Amount)); }
    };
    struct ShipPartListEntry {
        std::shared_ptr<ShipPartConfig> ShipPart;
        int32_t Amount = 0;  // fragments

        void Fields(engine::FieldList& f);
    };

    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    const std::string& GetUUID() const override { return Id; }

    /// The item that the player is given at present: an active replacement, or this one. A replacement's own
    /// replacements don't count.
    const PremiumShopItemConfig& Current() const;
    double GetCrystals() const { return Current().Crystals; }
    bool IsDarkMatterPackage() const { return Current().DarkMatterPackage; }
    int32_t GetDarkMatterUpgradeCount() const { return Current().DarkMatterUpgradeCount; }
    PermanentPremiumBoostType GetPremiumBoostType() const { return Current().PremiumBoostType; }
    const std::vector<ItemListEntry>& GetItems() const { return Current().Items; }
    const std::vector<EnergyListEntry>& GetEnergy() const { return Current().Energy; }
    const std::vector<ShipPartListEntry>& GetShipParts() const { return Current().ShipParts; }
    /// Of the first entry of that kind.
    double GetAmount(ConsumableItemType type) const;

    std::string Id;
    std::string GooleId;  // the product's names in the stores
    std::string AppleId;
    std::string AmazonId;
    std::shared_ptr<PremiumShopItemConfig> Original;  // this item is that one at a better price
    double Crystals = 0;
    bool DarkMatterPackage = false;
    int32_t DarkMatterUpgradeCount = 0;
    PermanentPremiumBoostType PremiumBoostType = PermanentPremiumBoostType::None;
    std::vector<ItemListEntry> Items;
    std::vector<EnergyListEntry> Energy;
    std::vector<ShipPartListEntry> ShipParts;
    std::vector<EventReplacement> Replacements;  // the first active one counts
};

}  // namespace velmora
