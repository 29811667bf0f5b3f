#pragma once

// Asks the player to rate the game, right after a won boss fight: in the later sectors, never twice a day,
// and never again once there was an answer.

#include "core/conditions/ConditionWorld.h"
#include "screens/rating/RatingPopupScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class RatingPopupContext : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(RatingScreen)); }
    void OnStart() override;

private:
    void OnLevelStateChanged(LevelState state);
    static bool IsTimeToAsk();
    static void OnAnswer(RatingResult answer);

    ScreenReference<RatingPopupConfig> RatingScreen;
};

}  // namespace velmora::ui
