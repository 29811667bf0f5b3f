/*
 * Projects the ship's part container to the screen in each update; without a ship or a main camera
 * the object stays where it was.
 */
#include "screens/fight/PlayerCenteredUI.h"

#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(PlayerCenteredUI, Phase::Interface);

void PlayerCenteredUI::OnUpdate() {
    const engine::Camera* camera = cachedCamera.Main();
    const PlayerShip* ship = PlayerShipHelper::PlayerShip();
    if (ship && camera) Owner().SetPosition(camera->WorldToScreen(ship->PartContainer().Position()));
}

}  // namespace velmora::ui
