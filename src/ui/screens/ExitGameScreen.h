/*
 * Asks the player a yes-or-no question and hands the answer to a callback in the config. Both
 * buttons, the click catcher and the back key all end in Answer.
 */
#pragma once

// "Leave the game?"

#include "ui/framework/Dialog.h"

namespace velmora::ui {

class ExitGameScreen : public Dialog {
public:
    class Config : public ScreenConfig {
    public:
        engine::Callback<bool> EndedCallback;  // true: leave
    };

    void Fields(engine::FieldList& f) {
        f.Required("YesButton", YesButton);
        f.Required("NoButton", NoButton);
        f.Required("ClickCatcher", ClickCatcher);
    }
    // A config of another type becomes null here, and Answer then does nothing.
    void Init(const ScreenConfigPtr& given) override { config = std::dynamic_pointer_cast<Config>(given); }
    void OnCreate() override;

private:
    void OnBackKey() override { OnNo(); }
    void OnYes() { Answer(true); }
    void OnNo() { Answer(false); }
    void Answer(bool leave);

    engine::Ref<engine::Button> YesButton, NoButton, ClickCatcher;
    std::shared_ptr<Config> config;
};

}  // namespace velmora::ui
