/*
 * Tells the time manager whether an open menu holds the game, and stops the game again when a
 * change of screens leaves such a menu open.
 */
#include "ui/MenuPause.h"

#include "rules/GameContext.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(MenuPause);

void MenuPause::OnCreate() {
    TimeManager::Instance().SetPausingMenus(this);
    if (auto* menus = Owner().GetInChildren<ScreenController>(true))
        menus->ScreenChanged.Add<&MenuPause::OnScreenChanged>(this);
}

void MenuPause::OnScreenChanged() {
    if (IsMenuOpen()) TimeManager::Instance().StopForMenu();
}

bool MenuPause::IsMenuOpen() {
    const ScreenController* menus = ScreenController::MenuInstance();
    if (!menus) return false;
    if (menus->ScreenCount() == 0) return menus->OverlayCount() > 0;  // a warning about what is locked
    // With the toggle on, an upgrade menu as current screen gives false; with it off, any screen
    // pauses.
    return !FeatureToggles::DontPauseInUpgradeMenu() || !dynamic_cast<IUpgradeMenu*>(menus->CurrentScreen());
}

}  // namespace velmora
