#pragma once

// "Do you like the game?" Who likes it is asked for a rating in the store.

#include "gamedb/model/Statistics.h"
#include "ui/Dialog.h"

namespace velmora::ui {

using RatingResult = transaction::db::Statistics::Rating::RatingResult;

/// `RatingPopupScreen::Config`
class RatingPopupConfig : public ScreenConfig {
public:
    engine::Callback<RatingResult> EndedCallback;
};

class RatingPopupScreen : public ScreenOf<RatingPopupConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f.Required("YesButton", YesButton);
        f.Required("NoButton", NoButton);
    }
    void OnCreate() override;
    void Show(bool) override { timeElapsed = 0; }
    void OnUpdate() override;

private:
    void OnBackKey() override { Leave(); }
    void Yes() { Answer(RatingResult::Rate); }
    void No() { Answer(RatingResult::No); }
    void Leave() { Answer(RatingResult::NoAnswer); }
    /// It comes in the middle of a fight: a tap that was meant for an enemy is no answer.
    void Answer(RatingResult result);

    engine::Ref<engine::Button> ClickCatcher, YesButton, NoButton;
    float timeElapsed = 0;  // seconds on screen
};

}  // namespace velmora::ui
