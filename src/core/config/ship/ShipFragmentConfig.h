#pragma once

// How fragments of ship parts drop, and how much scrap can drop in place of one.

#include <array>
#include <memory>
#include <vector>

#include "core/ShipTypes.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Object.h"

namespace velmora {

class ShipPartConfig;

struct ShipFragmentConfig {
    /// The settings of one rarity.
    struct RarityConfig {
        int32_t DropSector = 0;  // first sector in which its parts drop
        int32_t Scrap = 0;       // in place of a fragment
        float Probability = 0;   // weight among the rarities that drop
        engine::vec4 Color{1};
        LocalizableTextProperty Name;

        void Fields(auto& f) { f.Required(FIELDS(DropSector, Scrap, Probability, Color, Name)); }
    };

    void Fields(engine::FieldList& f);

    int32_t GetDropSector(ShipPartRarity rarity) const { return Of(rarity).DropSector; }
    float GetProbability(ShipPartRarity rarity) const { return Of(rarity).Probability; }
    int32_t GetScrapAmount(ShipPartRarity rarity) const { return Of(rarity).Scrap; }
    const engine::vec4& GetColor(ShipPartRarity rarity) const { return Of(rarity).Color; }
    const std::string& GetLocalizedName(ShipPartRarity rarity) const {
        return Of(rarity).Name.LocalizedText();
    }

    int32_t UnlockSector = 0;        // fragments drop from here on
    int32_t HangarUnlockSector = 0;  // the hangar opens
    int32_t ScrapUnlockSecor = 0;    // scrap drops from here on
    int32_t CrystalBoosterCost = 0;
    int32_t CrystalBoosterAmount = 0;
    int32_t ScrapBoosterCost = 0;
    int32_t ScrapBoosterAmount = 0;
    float ScrapProbability = 0;
    float OfflineScrapProbability = 0;
    float OfflineScrapFactor = 0;
    RarityConfig Common, Advanced, Rare, Elite, Unique;
    std::vector<std::shared_ptr<ShipPartConfig>> FragmentDropOrder;  // the order of the first fragments

private:
    const RarityConfig& Of(ShipPartRarity rarity) const;
};

}  // namespace velmora
