#pragma once

// News for all players. The screen came over the net, and all that it shows is its own; the player closes it
// by a tap.

#include "ui/Dialog.h"

namespace velmora::ui {

/// `BroadcastMessageScreen::Config`
class BroadcastMessageConfig : public ScreenConfig {
public:
    engine::Callback<bool> EndedCallback;  // with whether it was read: the fight may close it
};

class BroadcastMessageScreen : public ScreenOf<BroadcastMessageConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required("ClickCatcher", ClickCatcher); }
    void OnCreate() override { WhenTapped<&BroadcastMessageScreen::Close>(ClickCatcher, this); }

private:
    void OnBackKey() override { Close(); }
    void Close() { CallOnce(config->EndedCallback, true); }

    engine::Ref<engine::Button> ClickCatcher;
};

}  // namespace velmora::ui
