#pragma once

// Asks the player a yes-or-no question. The question is the template of a screen, such as
// assets/templates/screens/ExitGameScreen.json:
//
//     Ask(ResetWarning, engine::Callback<>::Of<&EventBossScreen::ResetProgress>(this));
//     Ask(NotEnoughEnergy, engine::Callback<>::Of<&EventBossScreen::BuyEnergy>(this), {.Price = 40});

#include "ui/OpenScreen.h"
#include "ui/WarningOverlays.h"

namespace velmora {

using Question = ScreenReference<YesNoWarningConfig>;

/// Calls back only when the player says yes.
void Ask(const Question& question, engine::Callback<> yes, QuestionDetails details = {},
         ScreenPlace place = kAboveMenu);
/// Calls back with the answer, which is no when the question can't be shown.
void Ask(const Question& question, engine::Callback<bool> answered, QuestionDetails details = {},
         ScreenPlace place = kAboveMenu);

}  // namespace velmora
