#include "rules/ShipUpgradeSimulator.h"

#include <algorithm>

#include "rules/PlayerShipConfigManager.h"

namespace velmora {

/// Deliberately one step dearer than the upgrade screen: the estimate shall not fall short.
double ShipUpgradeSimulator::Upgrade::Price() const {
    return PlayerShipConfigManager::Instance().GetCost(type, level + 1);
}

ShipUpgradeSimulator::Upgrade& ShipUpgradeSimulator::Cheapest() {
    return *std::ranges::min_element(upgrades, {}, &Upgrade::Price);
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
    std::ranges::find(upgrades, type, &Upgrade::type)->level += levels;
}

void ShipUpgradeSimulator::SetCredits(double credits) {
    constexpr int mostUpgrades = 101;
    for (int i = 0; i < mostUpgrades; ++i) {
        Upgrade& next = Cheapest();
        if (credits < next.Price()) return;
        credits -= next.Price();
        ++next.level;
    }
}

double ShipUpgradeSimulator::GetCreditsForNextUpgrades(int count) {
    double sum = 0;
    for (int i = 0; i < count; ++i) {
        Upgrade& next = Cheapest();
        sum += next.Price();
        ++next.level;
    }
    return sum;
}

}  // namespace velmora
