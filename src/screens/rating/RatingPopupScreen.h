#pragma once

// Asks whether the player likes the game. After a yes, the page of the store opens for a rating.

#include "gamedb/model/Statistics.h"
#include "ui/Dialog.h"

namespace velmora::ui {

using RatingResult = transaction::db::Statistics::Rating::RatingResult;

class RatingPopupConfig : public ScreenConfig {
public:
    engine::Callback<RatingResult> EndedCallback;
};

class RatingPopupScreen : public ScreenOf<RatingPopupConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher, YesButton, NoButton)); }
    void OnCreate() override;

private:
    void OnBackKey() override { Leave(); }
    void Yes() { Answer(RatingResult::Rate); }
    void No() { Answer(RatingResult::No); }
    void Leave() { Answer(RatingResult::NoAnswer); }
    /// Taps beside the question do nothing, either, until its buttons can be used: the screen opens in the
    /// middle of a fight, and they may be meant for an enemy.
    void Answer(RatingResult result);

    engine::Ref<engine::Button> ClickCatcher, YesButton, NoButton;
};

}  // namespace velmora::ui
