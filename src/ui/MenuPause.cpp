#include "ui/MenuPause.h"

#include "rules/GameContext.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(MenuPause);

void MenuPause::OnCreate() { TimeManager::Instance().SetPausingMenus(this); }

bool MenuPause::IsMenuOpen() {
    const ScreenController* menus = ScreenController::MenuInstance();
    if (!menus || menus->ScreenCount() == 0) return false;
    return !FeatureToggles::DontPauseInUpgradeMenu() || !dynamic_cast<IUpgradeMenu*>(menus->CurrentScreen());
}

}  // namespace velmora
