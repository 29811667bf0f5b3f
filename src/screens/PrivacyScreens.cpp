#include "screens/PrivacyScreens.h"

#include "engine/web/Links.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

REGISTER_COMPONENT(DSGVOScreen);
REGISTER_COMPONENT(DSGVODeclinedScreen);

void DSGVOScreen::OnCreate() {
    WhenTapped<&DSGVOScreen::OnAccept>(AcceptButton, this);
    WhenTapped<&DSGVOScreen::OnDeny>(DenyButton, this);
    WhenTapped<&DSGVOScreen::OnPolicy>(PolicyButton, this);
}

void DSGVOScreen::OnPolicy() { engine::OpenLink(GameLinks::PrivacyPolicy()); }

void DSGVOScreen::Answer(DSVGOChoice choice) { CallOnce(config->ClosedCallback, choice); }

void DSGVODeclinedScreen::OnCreate() {
    WhenTapped<&DSGVODeclinedScreen::OnBackKey>(ClickCatcher, this);
    WhenTapped<&DSGVODeclinedScreen::OnBackKey>(BackButton, this);
}

void DSGVODeclinedScreen::OnBackKey() { CallOnce(config->ClosedCallback); }

}  // namespace velmora::ui
