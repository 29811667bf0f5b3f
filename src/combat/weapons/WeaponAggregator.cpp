/*
 * Splits an amount among guns in proportion to their Factor, and passes each share to the Weapon
 * setter that the public method chose.
 */
#include "combat/weapons/WeaponAggregator.h"

namespace velmora {

REGISTER_COMPONENT(WeaponAggregator);

void WeaponAggregator::DistributeDamage(double damage, const std::set<std::string>* ids) {
    Distribute(damage, ids, &Weapon::SetDamage);
}

void WeaponAggregator::DistributeDPS(double dps, const std::set<std::string>* ids) {
    Distribute(dps, ids, &Weapon::SetDPS);
}

void WeaponAggregator::Distribute(double amount, const std::set<std::string>* ids,
                                  void (Weapon::*set)(double)) {
    const auto isEligible = [&](const WeaponDPSDEntry& entry) {
        return entry.Weapon && (!ids || ids->contains(entry.Weapon->Identifier));
    };
    // Guns left out by ids don't count here, so the chosen ones share the whole amount: factors 1
    // and 3 split 100 into 25 and 75.
    double sum = 0;
    for (const WeaponDPSDEntry& entry : Weapons)
        if (isEligible(entry)) sum += entry.Factor;
    // With no eligible gun there is nothing to divide by, and all guns keep their former damage.
    if (sum <= 0) return;
    for (const WeaponDPSDEntry& entry : Weapons)
        if (isEligible(entry)) (*entry.Weapon.*set)(entry.Factor / sum * amount);
}

void WeaponAggregator::Check(std::vector<std::string>& complaints) const {
    for (const WeaponDPSDEntry& entry : Weapons) {
        if (!entry.Weapon) complaints.push_back("a gun in \"Weapons\" is gone, so it would do no damage");
        if (entry.Factor <= 0) complaints.push_back("each gun needs a Factor above 0");
    }
}

}  // namespace velmora
