/*
 * Registers the flying chest record, lists its fields and checks its type and weight.
 */
#include "core/config/shop/FlyingChestConfig.h"

namespace velmora {

REGISTER_RECORD(FlyingChestConfig);

void FlyingChestConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Rarity, Type, Chance));
    // What the chest contains is optional here, because Type decides which of these fields matter.
    f(FIELDS(Event, ItemType, ItemAmount, CurrencyType, CurrencyAmount, CreditsUpgradeCount, EnergyType,
             EnergyAmount, Cooldown, Icon, Header, Description));
}

void FlyingChestConfig::Check(std::vector<std::string>& complaints) const {
    if (Type == FlyingChestType::UpgradeCredits)
        complaints.push_back("credits are a \"Currency\", counted by \"CreditsUpgradeCount\"");
    // A negative weight is reported too.
    if (Chance <= 0) complaints.push_back("with a \"Chance\" of 0 the chest never comes");
}

}  // namespace velmora
