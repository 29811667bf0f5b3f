#pragma once

// Two questions that could follow the one of RatingPopupScreen, which doesn't open them: "then rate us", and
// "then tell us why". Unlike other screens they close themselves before they answer.

#include "screens/rating/RatingPopupScreen.h"

namespace velmora::ui {

class RatingFollowUp : public ScreenOf<RatingPopupConfig, Dialog> {
protected:
    void Answer(RatingResult result);
};

class RatingYesScreen : public RatingFollowUp {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(RateButton, ClickCatcher)); }
    void OnCreate() override;

private:
    void OnBackKey() override { Leave(); }
    void Rate() { Answer(RatingResult::Rate); }
    void Leave() { Answer(RatingResult::Yes); }

    engine::Ref<engine::Button> RateButton, ClickCatcher;
};

class RatingNoScreen : public RatingFollowUp {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(SupportButton, ClickCatcher)); }
    void OnCreate() override;

private:
    void OnBackKey() override { Leave(); }
    void Write() { Answer(RatingResult::Mail); }
    void Leave() { Answer(RatingResult::No); }

    engine::Ref<engine::Button> SupportButton, ClickCatcher;
};

}  // namespace velmora::ui
