#include "screens/hud/HudPositionManager.h"

#include <algorithm>
#include <utility>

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
    HudPositionHelper* element = Find(type);
    // Another kind of icons may hold the same instrument up already.
    for (const Place& other : places)
        if (element && other.lifted && &other.lifted->Owner() == &element->Owner())
            element = other.lifted.Get();
    Of(type).lifted = element;
    if (Of(type).lifted) Of(type).lifted->ChangeParent(layer);
}

void HudPositionManager::PopFromTop(Type type, bool pulse) {
    HudPositionHelper* element = pulse ? Find(type) : nullptr;
    if (!element) return Release(type);  // nothing there to pulse
    element->Pulse(engine::Callback<>::Do([this, type] { Release(type); }));
}

void HudPositionManager::Release(Type type) {
    Place& place = Of(type);
    if (place.references == 0 || --place.references > 0) return;
    const engine::Ref<HudPositionHelper> element = std::exchange(place.lifted, nullptr);
    if (element && std::ranges::find(places, element, &Place::lifted) == places.end())
        element->RestoreOldParent();
}

}  // namespace velmora::ui
