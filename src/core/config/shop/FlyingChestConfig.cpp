#include "core/config/shop/FlyingChestConfig.h"

namespace velmora {

REGISTER_RECORD(FlyingChestConfig);

void FlyingChestConfig::Fields(engine::FieldList& f) {
    f.Own("Id", Id);
    f("Event", Event);
    f.Required("Rarity", Rarity);
    f.Required("Type", Type);
    f("ItemType", ItemType);
    f("ItemAmount", ItemAmount);
    f("CurrencyType", CurrencyType);
    f("CurrencyAmount", CurrencyAmount);
    f("CreditsUpgradeCount", CreditsUpgradeCount);
    f("EnergyType", EnergyType);
    f("EnergyAmount", EnergyAmount);
    f.Required("Chance", Chance);
    f("Cooldown", Cooldown);
    f("Icon", Icon);
    f("Header", Header);
    f("Description", Description);
}

void FlyingChestConfig::Check(std::vector<std::string>& complaints) const {
    if (Type == FlyingChestType::UpgradeCredits)
        complaints.push_back("credits are a \"Currency\", counted by \"CreditsUpgradeCount\"");
    if (Chance <= 0) complaints.push_back("with a \"Chance\" of 0 the chest never comes");
}

}  // namespace velmora
