#pragma once

// Shares an enemy's damage out among its guns.

#include <set>
#include <string>
#include <vector>

#include "combat/weapons/Weapon.h"

namespace velmora {

struct WeaponDPSDEntry {
    double Factor = 1;  // this gun's share, relative to the other guns' factors
    engine::Ref<velmora::Weapon> Weapon;

    void Fields(auto& f) { f(FIELDS(Weapon, Factor)); }
};

class WeaponAggregator : public engine::Component, public ISanityCheck {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Weapons)); }

    std::vector<WeaponDPSDEntry> Weapons;

    // Among the guns with these identifiers, or among all.
    void DistributeDamage(double damage, const std::set<std::string>* ids = nullptr);
    void DistributeDPS(double dps, const std::set<std::string>* ids = nullptr);

    void Check(std::vector<std::string>& complaints) const override;

private:
    void Distribute(double amount, const std::set<std::string>* ids, void (Weapon::*set)(double));
};

}  // namespace velmora
