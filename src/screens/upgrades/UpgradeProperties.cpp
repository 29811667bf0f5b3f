/*
 * Decides which properties the menu offers and whether the credits suffice for them.
 * CanUpgradeTimes combines both: one unlocked property with a payable price is enough.
 */
#include "screens/upgrades/UpgradeProperties.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "rules/GameContext.h"
#include "rules/ShipManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

std::span<const ShipPropertyType> UpgradeProperties() {
    using enum ShipPropertyType;
    static constexpr std::array all{Missile, MachineGun, Abilities, Hull};
    // Hull has to stay last, since the shorter span cuts off the end. The array is static, so the
    // span remains valid after the return.
    return std::span(all).first(FeatureToggles::HasHull() ? 4 : 3);
}

int LevelsAtOnce() {
    switch (ShipManager::Instance().UpgradeFactor()) {
        case UpgradeMultiplierType::Factor10:
            return 10;
        case UpgradeMultiplierType::Factor100:
            return 100;
        // Max has no fixed number of levels and counts as one here.
        default:
            return 1;
    }
}

bool CanPay(double price) {
    // NaN, infinite and negative prices can't be paid. A price equal to the credits can: 50 of 50
    // is enough.
    return std::isfinite(price) && price >= 0 && price <= WalletManager::Instance().Credits();
}

bool CanUpgradeTimes(int levels) {
    const ShipManager& ship = ShipManager::Instance();
    return std::ranges::any_of(UpgradeProperties(), [&](ShipPropertyType type) {
        return ship.IsShipPropertyUnlocked(type) && CanPay(ship.GetShipPropertyUpgradeCost(type, levels));
    });
}

}  // namespace velmora::ui
