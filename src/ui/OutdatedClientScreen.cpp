#include "ui/OutdatedClientScreen.h"

#include "engine/web/Links.h"
#include "ui/GameLinks.h"

namespace velmora {

REGISTER_COMPONENT(OutdatedClientScreen);

void OutdatedClientScreen::OnCreate() {
    Listen<&OutdatedClientScreen::Close>(ClickCatcher, this);
    Listen<&OutdatedClientScreen::Update>(UpdateButton, this);
}

void OutdatedClientScreen::Close() {
    if (config) CallOnce(config->ClosedCallback);
}

void OutdatedClientScreen::Update() {
    engine::OpenLink(config && !config->URL.empty() ? config->URL : GameLinks::kStorePage);
}

}  // namespace velmora
