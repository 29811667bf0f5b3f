/*
 * Keeps an on/off state and mirrors it in the marker, if there is one.
 */
#include "ui/ToggleButton.h"

#include "engine/audio/AudioSource.h"

namespace velmora {

REGISTER_COMPONENT(ToggleButton);

void ToggleButton::OnPress(engine::vec2) {
    // SetState itself is silent; the sound belongs to touches.
    SetState(!state);
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
}

void ToggleButton::SetState(bool on) {
    state = on;
    if (SelectionMarker) SelectionMarker->SetActive(on);
}

}  // namespace velmora
