#pragma once

// Builds the ship out of the parts and colours that the player has fitted, and knows the one that is flying.

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

class PlayerShip;

/// Ships in the menus have the colours of those in a fight, but stand in a brighter light.
enum class ShipLight { Space, Menu };

namespace PlayerShipHelper {

/// The ship in the fight; none before it comes and after its death.
velmora::PlayerShip* PlayerShip();

/// Loads the colours of all parts, then calls back: now, if they are there already.
void EnsurePlayerShipAssets(engine::Callback<> callback);
std::vector<AnyWeakReference> GetShipAssets();

/// None, with a warning, when no ship is configured.
velmora::PlayerShip* CreatePlayerShip();
/// Gives the ship and its parts back to their pools.
void DestroyPlayerShip(velmora::PlayerShip& ship);

// For everybody who shows the ship

/// Puts a new part on each place of the ship, as the player has fitted it.
void PutPartsOn(engine::Object& ship, ShipLight light);
/// Hangs it where its model belongs on the ship, on the ship's layer.
void PutOn(engine::Object& part, engine::Object& ship);
/// A part that doesn't come in that colour has its standard one.
WeakMaterialReference PaintOf(const ShipPartConfig& part, ShipColorStyle style);
/// With a paint that is loaded; any other leaves the part as it is.
void Paint(engine::Object& part, const WeakMaterialReference& paint, ShipLight light);
/// Gives all that hangs below it and comes from pools back to them.
void ReleaseParts(engine::Object& ship);

}  // namespace PlayerShipHelper
}  // namespace velmora
