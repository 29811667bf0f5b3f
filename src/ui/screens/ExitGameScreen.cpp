/*
 * Turns taps on the exit question into an answer for the config's callback. A tap on the click
 * catcher counts as no.
 */
#include "ui/screens/ExitGameScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(ExitGameScreen);

void ExitGameScreen::OnCreate() {
    Listen<&ExitGameScreen::OnYes>(YesButton, this);
    Listen<&ExitGameScreen::OnNo>(NoButton, this);
    Listen<&ExitGameScreen::OnNo>(ClickCatcher, this);
}

void ExitGameScreen::Answer(bool leave) {
    if (config) CallOnce(config->EndedCallback, leave);
}

}  // namespace velmora::ui
