/*
 * Counts the fingers on a button, turns a release on it into a click and springs its scale towards
 * the pressed size. ShowState picks the sprite after a change of state; OnUpdate moves the scale
 * frame by frame.
 */
#include "engine/ui/Button.h"

#include <algorithm>
#include <cmath>

#include "engine/World.h"

namespace engine {

REGISTER_COMPONENT(Button);

Event<Button&>& Button::AnyClicked() {
    static Event<Button&> event;
    return event;
}

void Button::OnCreate() {
    TouchControl::OnCreate();
    ShowState();
}

void Button::SetInteractable(bool on) {
    if (on == interactable) return;
    interactable = on;
    ShowState();
}

void Button::LookDisabled(bool on) {
    if (on == looksDisabled) return;
    looksDisabled = on;
    ShowState();
}

void Button::ShowState() {
    Image* image = Get<Image>();
    if (!image) return;
    // Looking disabled wins over being pressed. Null brings the image's own sprite back.
    image->SetTemporarySprite(LooksDisabled() ? disabledSprite : IsPressed() ? pressedSprite : nullptr);
}

void Button::Click() {
    if (!CanUse()) return;
    // A handler of AnyClicked may destroy this button; then Clicked must not be touched.
    const Ref<Button> self = this;
    AnyClicked()(*this);
    if (self) Clicked();
}

void Button::OnPress(vec2) {
    if (!CanUse()) return;
    ++fingers;
    ShowState();
}

void Button::OnRelease(vec2, bool isClick) {
    if (!IsPressed()) return;  // it couldn't be used when the finger came down
    --fingers;
    ShowState();
    if (isClick) Click();
}

void Button::OnDeactivate() {
    // A finger that is lifted later finds the count at 0, so OnRelease ignores it.
    fingers = 0;
    scale = 1;
    scaleSpeed = 0;
    Place().SetDrawScale(1);
    ShowState();
}

void Button::OnUpdate() {
    const float target = IsPressed() ? pressedScale : 1;
    if (scale == target && scaleSpeed == 0) return;
    // A spring that overshoots a little, in steps small enough to stay stable when a frame takes long.
    constexpr float kStiffness = 1100, kFriction = 34, kStep = 1.0f / 120;
    // A frame of 20 ms takes two full steps and a rest of 3.3 ms.
    for (float left = std::min(World::Current().FrameTime(), 0.1f); left > 0; left -= kStep) {
        const float step = std::min(left, kStep);
        scaleSpeed += ((target - scale) * kStiffness - scaleSpeed * kFriction) * step;
        scale += scaleSpeed * step;
    }
    // Settles exactly on the target, so that the early return above can take effect.
    if (std::abs(scale - target) < 0.001f && std::abs(scaleSpeed) < 0.02f) {
        scale = target;
        scaleSpeed = 0;
    }
    Place().SetDrawScale(scale);
}

}  // namespace engine
