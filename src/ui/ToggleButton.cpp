#include "ui/ToggleButton.h"

namespace velmora {

REGISTER_COMPONENT(ToggleButton);

void ToggleButton::SetState(bool on) {
    state = on;
    if (SelectionMarker) SelectionMarker->SetActive(on);
}

}  // namespace velmora
