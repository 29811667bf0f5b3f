/*
 * Keeps two angles, changes them by 0.3 degrees for each dragged pixel, and sets the camera's
 * whole rotation from both.
 */
#include "screens/hangar/HangarTouch.h"

#include <algorithm>

namespace velmora::ui {

REGISTER_COMPONENT(HangarTouch);

namespace {
constexpr float kDegreesPerPixel = 0.3f;
}

void HangarTouch::OnStart() {
    // StartRot has the vertical angle first, hence the swap.
    x = StartRot.y;
    y = StartRot.x;
    Turn();
}

void HangarTouch::OnDrag(engine::vec2 from, engine::vec2 to) {
    const engine::vec2 way = (to - from) * kDegreesPerPixel;
    x += way.x;
    y = std::clamp(y - way.y, MinRot, MaxRot);
    Turn();
}

void HangarTouch::Turn() { Camera3DTransform->SetRotation(engine::FromEuler({y, x, 0})); }

}  // namespace velmora::ui
