/*
 * Performs one action on the ship, the menu or the abilities and finishes in the same step, so the
 * script never waits for it.
 */
#include "screens/commands/PlayerActionCmd.h"

#include "combat/abilities/AbilityManager.h"
#include "combat/ship/MissileLauncher.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "screens/hud/MainMenu.h"

namespace velmora::statemachine {

REGISTER_COMMAND(PlayerActionCmd);

void PlayerActionCmd::OnEnter() {
    Act();
    // Reached even when the ship or menu was missing, so that the script goes on.
    Finished();
}

void PlayerActionCmd::Act() const {
    // Both may be null, and their actions are then skipped.
    PlayerShip* ship = PlayerShipHelper::PlayerShip();
    ui::MainMenu* menu = ui::MainMenu::Instance();
    switch (ActionType) {
        case PlayerActionType::ShootRocket:
            // A ship can also be without a launcher, hence the second check.
            if (ship && ship->MissileLauncher()) ship->MissileLauncher()->Shoot();
            return;
        case PlayerActionType::CloseMenu:
            if (menu) menu->CloseMenu();
            return;
        case PlayerActionType::ResetAbilities:
            return AbilityManager::Instance().ResetAbilities();
        case PlayerActionType::DeactivateMG:
            if (ship) ship->DeactivatWeapons();
            return;
        case PlayerActionType::ActivateMG:
            if (ship) ship->ActivateWeapons();
            return;
    }
}

}  // namespace velmora::statemachine
