#pragma once

// What credits can improve: the rows of the upgrade menu, and the question that its button's hint asks.

#include <span>

#include "core/ShipTypes.h"

namespace velmora::ui {

/// In the order of the menu. The hull is among them only for players who upgrade it for itself.
std::span<const ShipPropertyType> UpgradeProperties();
/// As many as one tap of the upgrade menu buys. "Max" takes what it gets, so one is enough.
int LevelsAtOnce();
/// With the credits at hand. A price below nothing or without end is a fault, and never paid.
bool CanPay(double price);
/// Whether one of the unlocked properties can be raised by that many levels now.
bool CanUpgradeTimes(int levels);

}  // namespace velmora::ui
