/*
 * Turns taps and the back key into one rating result and hands it to the config's callback.
 */
#include "screens/rating/RatingPopupScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(RatingPopupScreen);

void RatingPopupScreen::OnCreate() {
    WhenTapped<&RatingPopupScreen::Yes>(YesButton, this);
    WhenTapped<&RatingPopupScreen::No>(NoButton, this);
    WhenTapped<&RatingPopupScreen::Leave>(ClickCatcher, this);
}

void RatingPopupScreen::Answer(RatingResult result) {
    // The yes button stands for all: until it is usable, no answer passes.
    if (YesButton->CanUse()) CallOnce(config->EndedCallback, result);
}

}  // namespace velmora::ui
