/*
 * Each frame the first touch updates two angles, and the camera's rotation is then set from them,
 * whether or not a finger is down.
 */
#include "combat/ship/HangarTouch.h"

#include <algorithm>

#include "core/Phase.h"
#include "engine/input/Input.h"

using engine::Touch;

namespace velmora {

REGISTER_COMPONENT(HangarTouch, Phase::Interface);

namespace {
constexpr float kDegreesPerPixel = 0.3f;
}

void HangarTouch::OnStart() {
    x = StartRot.y;
    y = StartRot.x;
}

void HangarTouch::OnUpdate() {
    Follow();
    Camera3DTransform->SetRotation(engine::FromEuler({y, x, 0}));
}

void HangarTouch::Follow() {
    const std::vector<Touch>& touches = engine::Input::Current().Touches();
    if (touches.empty()) return lastTouchPosition.reset();
    const Touch& finger = touches.front();
    if (finger.phase == Touch::Phase::Began) {
        lastTouchPosition.reset();
        // A drag that begins outside the area leaves the position empty, so its later moves are
        // ignored.
        if (touchArea->Contains(finger.position)) lastTouchPosition = finger.position;
    } else if (finger.IsOver()) {
        lastTouchPosition.reset();
    } else if (lastTouchPosition) {
        const engine::vec2 way = finger.position - *lastTouchPosition;
        x += way.x * kDegreesPerPixel;
        // With the defaults, y = 30 and way.y = -100 give 30 + 30 = 60, just the upper limit.
        // MinRot mustn't exceed MaxRot, or std::clamp is undefined.
        y = std::clamp(y - way.y * kDegreesPerPixel, MinRot, MaxRot);
        lastTouchPosition = finger.position;
    }
}

}  // namespace velmora
