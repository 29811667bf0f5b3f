#include "screens/rating/RatingPopupScreen.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora::ui {

REGISTER_COMPONENT(RatingPopupScreen, Phase::Interface);

void RatingPopupScreen::OnCreate() {
    WhenTapped<&RatingPopupScreen::Yes>(YesButton, this);
    WhenTapped<&RatingPopupScreen::No>(NoButton, this);
    WhenTapped<&RatingPopupScreen::Leave>(ClickCatcher, this);
}

void RatingPopupScreen::OnUpdate() { timeElapsed += engine::World::Current().FrameTime(); }

void RatingPopupScreen::Answer(RatingResult result) {
    if (timeElapsed > 1) CallOnce(config->EndedCallback, result);
}

}  // namespace velmora::ui
