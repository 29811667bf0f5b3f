#pragma once

// News for all players. The screen's template is downloaded together with everything that it shows; the
// player closes it by a tap.

#include "ui/Dialog.h"

namespace velmora::ui {

class BroadcastMessageConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // whether the player has read it: the fight may close it first
};

class BroadcastMessageScreen : public ScreenOf<BroadcastMessageConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ClickCatcher)); }
    void OnCreate() override { WhenTapped<&BroadcastMessageScreen::Close>(ClickCatcher, this); }

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->EndedCallback, true); }

    engine::Ref<engine::Button> ClickCatcher;
};

}  // namespace velmora::ui
