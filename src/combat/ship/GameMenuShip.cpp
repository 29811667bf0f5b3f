/*
 * Puts the ship's parts into the container on Reset and gives them back when this object is
 * released.
 */
#include "combat/ship/GameMenuShip.h"

#include "combat/ship/PlayerShipHelper.h"

namespace velmora {

REGISTER_COMPONENT(GameMenuShip);

void GameMenuShip::Reset() { PlayerShipHelper::PutPartsOn(*ShipContainer, ShipLight::Menu); }
void GameMenuShip::onObjectReleased(engine::Object&) { PlayerShipHelper::ReleaseParts(*ShipContainer); }

}  // namespace velmora
