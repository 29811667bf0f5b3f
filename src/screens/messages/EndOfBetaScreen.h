#pragma once

// Thanks the players of the beta version, and lets them start the game from the beginning.

#include "ui/Dialog.h"

namespace velmora::ui {

class EndOfBetaConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // true: start from the beginning
};

class EndOfBetaScreen : public ScreenOf<EndOfBetaConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ResetButton, Clickcatcher)); }
    void OnCreate() override;
    /// Unlike other dialogs, this one doesn't handle the back key.
    void Reset() override {}

private:
    void OnBackKey() override {}
    void BeginAnew() { CallOnce(config->EndedCallback, true); }
    void GoOn() { CallOnce(config->EndedCallback, false); }

    engine::Ref<engine::Button> ResetButton, Clickcatcher;
};

}  // namespace velmora::ui
