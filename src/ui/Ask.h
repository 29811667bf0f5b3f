#pragma once

// Asks the player for a yes. The question is a template like assets/templates/screens/ExitGameScreen.json:
//
//     Ask(ResetWarning, engine::Callback<>::Of<&EventBossScreen::ResetProgress>(this));
//     Ask(NotEnoughEnergy, engine::Callback<>::Of<&EventBossScreen::BuyEnergy>(this), {.Price = 40});

#include "ui/OpenScreen.h"
#include "ui/WarningOverlays.h"

namespace velmora {

using Question = ScreenReference<YesNoWarningConfig>;

/// Hears only a yes.
void Ask(const Question& question, engine::Callback<> yes, QuestionDetails details = {},
         ScreenPlace place = kAboveMenu);
/// Hears the answer, which is no as long as the question can't be asked.
void Ask(const Question& question, engine::Callback<bool> answered, QuestionDetails details = {},
         ScreenPlace place = kAboveMenu);

}  // namespace velmora
