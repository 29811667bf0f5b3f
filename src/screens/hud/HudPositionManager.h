#pragma once

// Knows the instrument for each kind of reward, and which of them are lifted because icons fly there.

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

    /// Takes the place of an earlier one. No icon holds it up yet.
    void Register(Type type, HudPositionHelper& element);
    void Unregister(const HudPositionHelper& element);

    /// None when there is none, or when it can't be seen. One that was asked for while it was hidden is
    /// forgotten until it starts anew.
    HudPositionHelper* Find(Type type);

    /// Lifts the instrument onto that layer. Each icon calls this once, and lets go when it has arrived.
    void PushToTop(Type type, engine::Object& layer);
    /// Back to its place with the last one; with a pulse, when that is over.
    void PopFromTop(Type type, bool pulse);

private:
    static constexpr size_t kTypes = static_cast<size_t>(Type::ShipUI) + 1;
    struct Place {
        engine::Ref<HudPositionHelper> element;
        engine::Ref<HudPositionHelper> lifted;
        int references = 0;  // icons that hold it up
    };
    Place& Of(Type type) { return places.at(static_cast<size_t>(type)); }
    void Release(Type type);

    std::array<Place, kTypes> places;
};

}  // namespace velmora::ui
