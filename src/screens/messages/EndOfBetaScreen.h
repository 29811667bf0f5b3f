#pragma once

// Thanks those who tried the game before it was finished, and lets them begin anew.

#include "ui/Dialog.h"

namespace velmora::ui {

/// `EndOfBetaScreen::Config`.
class EndOfBetaConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // true: begin anew
};

class EndOfBetaScreen : public ScreenOf<EndOfBetaConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ResetButton", ResetButton), f.Required("Clickcatcher", Clickcatcher);
    }
    void OnCreate() override;
    /// The back key stays with whoever has it.
    void Reset() override {}

private:
    void OnBackKey() override {}
    void BeginAnew() { CallOnce(config->EndedCallback, true); }
    void GoOn() { CallOnce(config->EndedCallback, false); }

    engine::Ref<engine::Button> ResetButton, Clickcatcher;
};

}  // namespace velmora::ui
