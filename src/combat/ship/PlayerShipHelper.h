#pragma once

// Builds the ship out of the parts and colours that the player has fitted, and knows the one that is flying.

#include "core/ShipTypes.h"
#include "core/assets/WeakReference.h"
#include "engine/graphics/Material.h"

namespace velmora {

class PlayerShip;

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
/// A new part as the player has it on that place of the ship; none when there is nothing to put there.
engine::Object* GetShipPart(ShipPartType type);

}  // namespace PlayerShipHelper
}  // namespace velmora
