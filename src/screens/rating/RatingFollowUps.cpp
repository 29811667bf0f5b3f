/*
 * Wires the buttons of both follow-up questions to the shared Answer, which closes the screen and
 * reports one result.
 */
#include "screens/rating/RatingFollowUps.h"

#include "ui/ScreenController.h"

namespace velmora::ui {

REGISTER_COMPONENT(RatingYesScreen);
REGISTER_COMPONENT(RatingNoScreen);

void RatingFollowUp::Answer(RatingResult result) {
    // Taking the callback out first makes a second tap do nothing, and keeps it usable after the
    // screen is popped.
    const auto answer = std::exchange(config->EndedCallback, {});
    if (!answer) return;
    if (ScreenController()) ScreenController()->PopScreen();
    answer(result);
}

void RatingYesScreen::OnCreate() {
    WhenTapped<&RatingYesScreen::Rate>(RateButton, this);
    WhenTapped<&RatingYesScreen::Leave>(ClickCatcher, this);
}

void RatingNoScreen::OnCreate() {
    WhenTapped<&RatingNoScreen::Write>(SupportButton, this);
    WhenTapped<&RatingNoScreen::Leave>(ClickCatcher, this);
}

}  // namespace velmora::ui
