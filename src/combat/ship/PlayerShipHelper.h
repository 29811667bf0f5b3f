#pragma once

// Builds the player's ship from the parts and colours chosen in the hangar, and finds the ship of the current
// fight.

#include "core/config/ship/ShipPartConfig.h"

namespace velmora {

class PlayerShip;

/// Where a ship is shown. Its colours are the same, but in menus it has ambient light and a thinner outline.
enum class ShipLight { Space, Menu };

namespace PlayerShipHelper {

/// The ship in the fight; null before it is created and after its death.
velmora::PlayerShip* PlayerShip();

/// Loads the colours of all parts, then calls back: within this call if they are loaded already.
void EnsurePlayerShipAssets(engine::Callback<> callback);
std::vector<AnyWeakReference> GetShipAssets();

/// Null, with a warning in the log, when no ship is configured.
velmora::PlayerShip* CreatePlayerShip();
/// Gives the ship and its parts back to their pools.
void DestroyPlayerShip(velmora::PlayerShip& ship);

// For all classes that show the ship

/// Creates all parts that the player has chosen and attaches them to the ship.
void PutPartsOn(engine::Object& ship, ShipLight light);
/// Makes the part a child of the ship and moves it to the ship's layer. The part's world position and
/// rotation become its local ones.
void PutOn(engine::Object& part, engine::Object& ship);
/// The material for this colour, or the part's default one when it doesn't exist in this colour.
WeakMaterialReference PaintOf(const ShipPartConfig& part, ShipColorStyle style);
/// The material must be loaded already; otherwise the part stays as it is.
void Paint(engine::Object& part, const WeakMaterialReference& paint, ShipLight light);
/// Returns all pooled children of the ship to their pools.
void ReleaseParts(engine::Object& ship);

}  // namespace PlayerShipHelper
}  // namespace velmora
