/*
 * Opens the overlay on the layer of the screen around the button, without pausing the game;
 * outside a screen a tap does nothing.
 */
#include "ui/ScreenButton.h"

namespace velmora {

REGISTER_COMPONENT(ScreenButton);

void ScreenButton::OnCreate() { Button->Clicked.Add<&ScreenButton::OnClicked>(this); }

void ScreenButton::OnClicked() {
    const auto* screen = Owner().GetInParents<IScreen>();
    const ScreenController* layer = screen ? screen->ScreenController() : nullptr;
    if (layer) OpenScreen(Overlay, {.Layer = layer->Type, .IsOverlay = true, .PausesGame = false});
}

}  // namespace velmora
