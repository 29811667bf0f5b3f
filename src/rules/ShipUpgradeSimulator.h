#pragma once

// Estimates what the next upgrades will cost a player who always buys the cheapest one. Flying chests with
// credits contain that amount.

#include <array>

#include "core/ShipTypes.h"

namespace velmora {

class ShipUpgradeSimulator {
public:
    void SetLevel(int machineGun, int missile, int abilities, int hull);
    /// Spends these credits on upgrades first.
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
