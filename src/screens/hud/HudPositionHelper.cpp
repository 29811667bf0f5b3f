/*
 * Makes a HUD element known as a goal for icons from its start until it is destroyed, and carries
 * it to another layer and back.
 */
#include "screens/hud/HudPositionHelper.h"

#include "screens/hud/HudPositionManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(HudPositionHelper);

void HudPositionHelper::OnStart() { HudPositionManager::Instance().Register(HudType, *this); }
void HudPositionHelper::OnDestroy() { HudPositionManager::Instance().Unregister(*this); }

void HudPositionHelper::ChangeParent(engine::Object& newParent) {
    if (lifts++ > 0) return;
    // The old place must be noted before SetParent changes it.
    home = HomePlace(Owner());
    Owner().SetParent(&newParent, true);
}

void HudPositionHelper::RestoreOldParent() {
    if (--lifts == 0) home.TakeBack(Owner());
}

void HudPositionHelper::Pulse(engine::Callback<> callback) {
    // Without a highlight the callback runs at once, as PopFromTop relies on it to release the
    // element.
    Highlight ? Highlight->Pulse(std::move(callback)) : callback();
}

}  // namespace velmora::ui
