#pragma once

// "Leave the game?"

#include "screens/YesNoScreen.h"

namespace velmora::ui {

class ExitGameScreen : public YesNoScreen {
public:
    class Config : public ScreenConfig {
    public:
        engine::Callback<bool> EndedCallback;  // true: leave
    };

    void Init(const ScreenConfigPtr& given) override { config = std::dynamic_pointer_cast<Config>(given); }

private:
    void Answer(bool leave) override;

    std::shared_ptr<Config> config;
};

}  // namespace velmora::ui
