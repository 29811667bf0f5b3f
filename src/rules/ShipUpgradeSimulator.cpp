/*
 * Keeps a level for each of four ship upgrades and lets CheapestFirst spend credits on them or
 * price the next ones, with NextPrice as the cost of a step. SetLevel overwrites all four levels,
 * so it has to come before upgrade, which adds to them.
 */
#include "rules/ShipUpgradeSimulator.h"

#include <algorithm>

#include "rules/CheapestFirst.h"
#include "rules/PlayerShipConfigManager.h"

namespace velmora {

/// Deliberately one step dearer than the upgrade screen: the estimate should not be too low.
double ShipUpgradeSimulator::Upgrade::NextPrice() const {
    // At level 3 this asks for the cost at 4.
    return PlayerShipConfigManager::Instance().GetCost(type, level + 1);
}

void ShipUpgradeSimulator::SetLevel(int machineGun, int missile, int abilities, int hull) {
    for (Upgrade& upgrade : upgrades) {
        if (upgrade.type == ShipPropertyType::MachineGun) upgrade.level = machineGun;
        if (upgrade.type == ShipPropertyType::Missile) upgrade.level = missile;
        if (upgrade.type == ShipPropertyType::Abilities) upgrade.level = abilities;
        if (upgrade.type == ShipPropertyType::Hull) upgrade.level = hull;
    }
}

void ShipUpgradeSimulator::upgrade(ShipPropertyType type, int levels) {
    // The type must be one of the four in the array, as the search result is used unchecked.
    std::ranges::find(upgrades, type, &Upgrade::type)->level += levels;
}

void ShipUpgradeSimulator::SetCredits(double credits) { CheapestFirst::Spend(upgrades, credits); }

double ShipUpgradeSimulator::GetCreditsForNextUpgrades(int count) {
    return CheapestFirst::Buy(upgrades, count);
}

}  // namespace velmora
