/*
 * Reads the ship's abilities, passes a value through the ability's template, and checks that
 * abilities don't get in each other's way. The check loads all records of this class to compare
 * unlock sectors.
 */
#include "core/config/ship/PlayerShipAbilityConfig.h"

#include "core/IAbility.h"
#include "core/config/SanityChecks.h"
#include "core/config/research/TechtreeEntryConfig.h"

namespace velmora {

REGISTER_RECORD(PlayerShipAbilityConfig);

void PlayerShipAbilityConfig::Fields(engine::FieldList& f) {
    f.Own(FIELDS(Id));
    f.Required(FIELDS(Type, Cooldown, Ability, Name));
    f(FIELDS(Category, Image, DeactivatedImage, UnlockType, UnlockSector, TechtreeEntry, SortOrder,
             Description, Stat));
}

double PlayerShipAbilityConfig::GetFinalAbilityValue(double value) const {
    // Two things can be absent, the template and an IAbility on it; either way the result is 0.
    const auto* ability = Ability ? Ability->Get<IAbility>() : nullptr;
    return ability ? ability->GetFinalAbilityValue(value) : 0;
}

void PlayerShipAbilityConfig::Check(std::vector<std::string>& complaints) const {
    CheckUnique(*this, &PlayerShipAbilityConfig::Type, "Type", complaints);
    if (UnlockType == TechUnlockTypes::Techtree) {
        if (!TechtreeEntry) complaints.push_back("which research unlocks it? \"TechtreeEntry\" is missing");
        // UnlockSector doesn't matter for abilities unlocked by research, so the comparison below
        // is left out. For the others, two records that both leave the sector at 0 clash just like
        // two that both name sector 10.
        return;
    }
    // After a sector's boss, the game shows only one unlocked ability.
    for (const auto& other : ConfigIndexManager::LoadAll<PlayerShipAbilityConfig>())
        if (other.get() != this && other->UnlockType == UnlockType && other->UnlockSector == UnlockSector)
            complaints.push_back("\"" + other->Path() + "\" has the same \"UnlockSector\"");
}

}  // namespace velmora
