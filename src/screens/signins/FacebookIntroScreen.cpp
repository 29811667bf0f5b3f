/*
 * Turns taps into a yes or a no; a tap on ClickCatcher counts as no, like the back key.
 */
#include "screens/signins/FacebookIntroScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(FacebookIntroScreen);

void FacebookIntroScreen::OnCreate() {
    WhenTapped<&FacebookIntroScreen::Leave>(ClickCatcher, this);
    WhenTapped<&FacebookIntroScreen::LogIn>(LoginButton, this);
}

}  // namespace velmora::ui
