#pragma once

// Estimates what the next upgrades will cost a player who always buys the cheapest one. Flying chests hold
// that much.

#include <array>

#include "core/ShipTypes.h"

namespace velmora {

class ShipUpgradeSimulator {
public:
    void SetLevel(int machineGun, int missile, int abilities, int hull);
    /// Spends them first.
    void SetCredits(double credits);
    double GetCreditsForNextUpgrades(int count);
    /// As if those levels were bought already.
    void upgrade(ShipPropertyType type, int levels);

private:
    struct Upgrade {
        ShipPropertyType type;
        int level = 0;

        double NextPrice() const;
    };

    // Where prices are equal, the first one is bought.
    std::array<Upgrade, 4> upgrades{{{ShipPropertyType::MachineGun},
                                     {ShipPropertyType::Missile},
                                     {ShipPropertyType::Hull},
                                     {ShipPropertyType::Abilities}}};
};

}  // namespace velmora
