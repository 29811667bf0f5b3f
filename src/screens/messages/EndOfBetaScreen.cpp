/*
 * Connects the two buttons with the screen's answers: ResetButton reports true, Clickcatcher
 * false.
 */
#include "screens/messages/EndOfBetaScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(EndOfBetaScreen);

void EndOfBetaScreen::OnCreate() {
    WhenTapped<&EndOfBetaScreen::BeginAnew>(ResetButton, this);
    WhenTapped<&EndOfBetaScreen::GoOn>(Clickcatcher, this);
}

}  // namespace velmora::ui
