#include "screens/PrivacyScreens.h"

#include "engine/Platform.h"
#include "engine/web/Links.h"

namespace velmora::ui {

REGISTER_COMPONENT(DSGVOScreen);
REGISTER_COMPONENT(DSGVODeclinedScreen);
REGISTER_COMPONENT(ConfirmDeleteAccountScreen);

void DSGVOScreen::OnCreate() {
    Listen<&DSGVOScreen::OnAccept>(AcceptButton, this);
    Listen<&DSGVOScreen::OnDeny>(DenyButton, this);
    Listen<&DSGVOScreen::OnPolicy>(PolicyButton, this);
}

void DSGVOScreen::OnPolicy() {
    engine::OpenLink(engine::Platform::Current().language == "de" ? PolicyLinkDE : PolicyLinkEN);
}

void DSGVOScreen::Answer(DSVGOChoice choice) {
    if (config) CallOnce(config->ClosedCallback, choice);
}

void DSGVODeclinedScreen::OnCreate() {
    Listen<&DSGVODeclinedScreen::OnBackKey>(ClickCatcher, this);
    Listen<&DSGVODeclinedScreen::OnBackKey>(BackButton, this);
}

void DSGVODeclinedScreen::OnBackKey() {
    if (config) CallOnce(config->ClosedCallback);
}

}  // namespace velmora::ui
