/*
 * Draws a button in its default or grey look, along with its badge and extras.
 */
#include "screens/hud/TopHudButton.h"

namespace velmora::ui {

REGISTER_COMPONENT(TopHudButton);

void TopHudButton::SetState(bool active) {
    // The state starts out empty, which differs from false, so the first call redraws even a
    // locked button.
    if (state == active) return;
    state = active;
    Redraw();
}

void TopHudButton::SetBadge(bool shown) {
    badge = shown;
    if (BadgeUI) BadgeUI->SetActive(badge);
}

void TopHudButton::Redraw() {
    ButtonImage->SetSprite(IsActive() ? DefaultButtonImage : GreyButtonImage);
    IconImage->SetSprite(IsActive() ? DefaultIconImage : GreyIconImage);
    if (BadgeUI) BadgeUI->SetActive(badge);
    for (const auto& extra : ExtraUI) extra->SetActive(IsActive());
}

}  // namespace velmora::ui
