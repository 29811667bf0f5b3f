#pragma once

// Knows the HUD element for each kind of reward, and which elements are lifted because icons fly to them.

#include <array>
#include <type_traits>

#include "screens/hud/HudPositionHelper.h"

namespace velmora::ui {

class HudPositionManager {
public:
    using Type = HudPositionType;

    static HudPositionManager& Instance() {
        static HudPositionManager manager;
        return manager;
    }

    /// Replaces an element that was registered before, and sets its count of flying icons to 0.
    void Register(Type type, HudPositionHelper& element);
    void Unregister(const HudPositionHelper& element);

    /// None when no element is registered, or when it is hidden. A hidden element is also unregistered by
    /// this call, until it registers again.
    HudPositionHelper* Find(Type type);

    /// Moves the element to that layer. Each icon calls this once, and PopFromTop when it has arrived.
    void PushToTop(Type type, engine::Object& layer);
    /// After the last icon the element returns to its place; with `pulse`, when it has pulsed.
    void PopFromTop(Type type, bool pulse);

private:
    static constexpr size_t kTypes = static_cast<size_t>(Type::ShipUI) + 1;
    struct Place {
        engine::Ref<HudPositionHelper> element;
        engine::Ref<HudPositionHelper> lifted;
        int references = 0;  // icons that are on their way to it
    };
    Place& Of(Type type) { return places.at(static_cast<size_t>(type)); }
    void Release(Type type);

    std::array<Place, kTypes> places;
};

}  // namespace velmora::ui
