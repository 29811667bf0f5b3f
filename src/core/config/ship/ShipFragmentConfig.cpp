/*
 * Lists the fields of the fragment settings and picks the settings of one rarity. The header's
 * getters for sector, weight, scrap, colour and name go through Of, so a new rarity needs a
 * member, a field entry and a case here.
 */
#include "core/config/ship/ShipFragmentConfig.h"

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

void ShipFragmentConfig::Fields(engine::FieldList& f) {
    f.Required(FIELDS(Common, Advanced, Rare, Elite, Unique));
    f(FIELDS(UnlockSector, HangarUnlockSector, ScrapUnlockSecor, CrystalBoosterCost, CrystalBoosterAmount,
             ScrapBoosterCost, ScrapBoosterAmount, ScrapProbability, OfflineScrapProbability,
             OfflineScrapFactor, FragmentDropOrder));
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
        // Common also answers for a value without a case of its own, so that there is something to
        // refer to.
        default:
            return Common;
    }
}

}  // namespace velmora
