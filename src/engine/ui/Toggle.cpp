/*
 * Each click flips the state; SetOn shows and reports it, but only when it differs.
 */
#include "engine/ui/Toggle.h"

namespace engine {

REGISTER_COMPONENT(Toggle);

void Toggle::OnCreate() {
    Button::OnCreate();
    Clicked.Add<&Toggle::Turn>(this);
    // Shows the loaded state without firing Changed.
    ShowValue();
}

void Toggle::SetOn(bool on) {
    if (on == isOn) return;
    isOn = on;
    ShowValue();
    Changed(isOn);
}

void Toggle::ShowValue() {
    Image* image = Get<Image>();
    if (const auto& sprite = isOn ? onSprite : offSprite; image && sprite) image->SetSprite(sprite);
    if (mark) mark->SetActive(isOn);
}

}  // namespace engine
