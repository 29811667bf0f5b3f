#include "core/config/ship/ShipFragmentConfig.h"

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

void ShipFragmentConfig::Fields(engine::FieldList& f) {
    f("UnlockSector", UnlockSector);
    f("HangarUnlockSector", HangarUnlockSector);
    f("ScrapUnlockSecor", ScrapUnlockSecor);
    f("CrystalBoosterCost", CrystalBoosterCost);
    f("CrystalBoosterAmount", CrystalBoosterAmount);
    f("ScrapBoosterCost", ScrapBoosterCost);
    f("ScrapBoosterAmount", ScrapBoosterAmount);
    f("ScrapProbability", ScrapProbability);
    f("OfflineScrapProbability", OfflineScrapProbability);
    f("OfflineScrapFactor", OfflineScrapFactor);
    f.Required("Common", Common);
    f.Required("Advanced", Advanced);
    f.Required("Rare", Rare);
    f.Required("Elite", Elite);
    f.Required("Unique", Unique);
    f("FragmentDropOrder", FragmentDropOrder);
}

const ShipFragmentConfig::RarityConfig& ShipFragmentConfig::Of(ShipPartRarity rarity) const {
    switch (rarity) {
        case ShipPartRarity::Advanced:
            return Advanced;
        case ShipPartRarity::Rare:
            return Rare;
        case ShipPartRarity::Elite:
            return Elite;
        case ShipPartRarity::Unique:
            return Unique;
        default:
            return Common;
    }
}

}  // namespace velmora
