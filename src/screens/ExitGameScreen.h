#pragma once

// "Leave the game?"

#include "screens/YesNoScreen.h"

namespace velmora::ui {

class ExitGameConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // true: leave
};

class ExitGameScreen : public ScreenOf<ExitGameConfig, YesNoScreen> {
public:
private:
    void Answer(bool leave) override;
};

}  // namespace velmora::ui
