#include "screens/hud/HudPositionHelper.h"

#include <utility>

#include "screens/hud/HudPositionManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(HudPositionHelper);

void HudPositionHelper::OnStart() { HudPositionManager::Instance().Register(HudType, *this); }
void HudPositionHelper::OnDestroy() { HudPositionManager::Instance().Unregister(*this); }

void HudPositionHelper::ChangeParent(engine::Object& newParent) {
    if (Owner().Parent() == &newParent) return;  // for another kind of icons
    home = HomePlace(Owner());
    Owner().SetParent(&newParent, true);
}

void HudPositionHelper::RestoreOldParent() { std::exchange(home, {}).TakeBack(Owner()); }

void HudPositionHelper::Pulse(engine::Callback<> callback) {
    Highlight ? Highlight->Pulse(std::move(callback)) : callback();
}

}  // namespace velmora::ui
