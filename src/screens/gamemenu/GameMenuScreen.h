#pragma once

// The game's menu: who the player is, the ship, and the ways to the hangar, the options and the support. Its
// panels each look after themselves.

#include "screens/hud/MenuConfigs.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class GameMenuScreen : public ScreenOf<GameMenuConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("ClickCatcher", ClickCatcher), f.Required("CloseButton", CloseButton);
    }
    void OnCreate() override;

private:
    void OnBackKey() override { Close(); }
    void Close();

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
};

}  // namespace velmora::ui
