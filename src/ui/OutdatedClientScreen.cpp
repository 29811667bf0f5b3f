/*
 * Connects two taps: one answers the opener through ClosedCallback, the other opens a link and
 * leaves the screen open.
 */
#include "ui/OutdatedClientScreen.h"

#include "engine/web/Links.h"
#include "ui/GameLinks.h"

namespace velmora {

REGISTER_COMPONENT(OutdatedClientScreen);

void OutdatedClientScreen::OnCreate() {
    WhenTapped<&OutdatedClientScreen::Close>(ClickCatcher, this);
    WhenTapped<&OutdatedClientScreen::Update>(UpdateButton, this);
}

void OutdatedClientScreen::Close() { CallOnce(config->ClosedCallback); }

void OutdatedClientScreen::Update() {
    // A URL in the config takes precedence over the built-in page.
    engine::OpenLink(!config->URL.empty() ? config->URL : GameLinks::kStorePage);
}

}  // namespace velmora
