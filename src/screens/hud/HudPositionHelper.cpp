#include "screens/hud/HudPositionHelper.h"

#include <utility>

#include "screens/hud/HudPositionManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(HudPositionHelper);

void HudPositionHelper::OnStart() { HudPositionManager::Instance().Register(HudType, *this); }
void HudPositionHelper::OnDestroy() { HudPositionManager::Instance().Unregister(*this); }

void HudPositionHelper::ChangeParent(engine::Object& newParent) {
    if (Owner().Parent() == &newParent) return;  // for another kind of icons
    oldParent = Owner().Parent();
    oldSiblingIdx = Owner().SiblingIndex();
    const engine::Rectangle& place = engine::Rectangle::Of(Owner());
    oldPoint = place.AnchoredPosition();
    oldSize = place.SizeDelta();
    Owner().SetParent(&newParent, true);
}

void HudPositionHelper::RestoreOldParent() {
    const engine::Ref<engine::Object> home = std::exchange(oldParent, nullptr);
    if (!home) return;
    Owner().SetParent(home.Get(), true);
    Owner().SetSiblingIndex(oldSiblingIdx);
    engine::Rectangle& place = engine::Rectangle::Of(Owner());
    place.SetAnchoredPosition(oldPoint);
    place.SetSizeDelta(oldSize);
}

void HudPositionHelper::Pulse(engine::Callback<> callback) {
    Highlight ? Highlight->Pulse(std::move(callback)) : callback();
}

}  // namespace velmora::ui
