#pragma once

// The ship's properties that are upgraded with credits, and what the player can afford. For the rows of the
// upgrade menu, and for the hint on its button.

#include <span>

#include "core/ShipTypes.h"

namespace velmora::ui {

/// In the order of the menu. Includes the hull only for players who upgrade it separately.
std::span<const ShipPropertyType> UpgradeProperties();
/// How many levels one tap in the upgrade menu buys. 1 for "Max", which buys as many as the player can pay.
int LevelsAtOnce();
/// Whether the player has enough credits. A negative or infinite price is an error, and can't be paid.
bool CanPay(double price);
/// Whether one of the unlocked properties can be raised by that many levels now.
bool CanUpgradeTimes(int levels);

}  // namespace velmora::ui
