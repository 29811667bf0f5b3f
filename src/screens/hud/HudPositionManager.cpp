/*
 * Keeps one place for each kind of reward, with the element, the helper that was lifted and the
 * number of icons in flight. The first PushToTop lifts the element, and the last Release puts it
 * back.
 */
#include "screens/hud/HudPositionManager.h"

#include "engine/Callback.h"

namespace velmora::ui {

void HudPositionManager::Register(Type type, HudPositionHelper& element) {
    Of(type) = {&element, nullptr, 0};
}

void HudPositionManager::Unregister(const HudPositionHelper& element) {
    for (Place& place : places)
        if (place.element.Get() == &element) place.element = nullptr;
}

HudPositionHelper* HudPositionManager::Find(Type type) {
    engine::Ref<HudPositionHelper>& element = Of(type).element;
    if (element && !element->Owner().IsActive()) element = nullptr;
    return element.Get();
}

void HudPositionManager::PushToTop(Type type, engine::Object& layer) {
    if (Of(type).references++ > 0) return;
    // One HUD element can have several helpers, one for each kind of reward. The first counts all icons.
    const HudPositionHelper* element = Find(type);
    Of(type).lifted = element ? element->Get<HudPositionHelper>() : nullptr;
    if (Of(type).lifted) Of(type).lifted->ChangeParent(layer);
}

void HudPositionManager::PopFromTop(Type type, bool pulse) {
    HudPositionHelper* element = pulse ? Find(type) : nullptr;
    // The count has to drop even if the element is gone or hidden, or a lifted element would never
    // return.
    if (!element) return Release(type);  // nothing there to pulse
    element->Pulse(engine::Callback<>::Do([this, type] { Release(type); }));
}

void HudPositionManager::Release(Type type) {
    Place& place = Of(type);
    // Register may have set the count to 0 while icons were flying. Their late releases must not
    // make it negative.
    if (place.references == 0 || --place.references > 0) return;
    // Uses the lifted helper, since Find may have cleared the element meanwhile.
    if (place.lifted) place.lifted->RestoreOldParent();
}

}  // namespace velmora::ui
