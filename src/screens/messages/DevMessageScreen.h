#pragma once

// A message from the developers to this one player. Its gifts are booked when the player closes it, so only
// its button closes it.

#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class DevMessageConfig : public ScreenConfig {
public:
    std::string Text;
    engine::Callback<bool> EndedCallback;  // whether the player has read it: the fight may close it first
};

class DevMessageScreen : public ScreenOf<DevMessageConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(TextField, CloseButton)); }
    void OnCreate() override { WhenTapped<&DevMessageScreen::Close>(CloseButton, this); }
    void Show(bool) override { TextField->SetText(config->Text); }

private:
    void OnBackKey() override {}  // the key must not close the screen below either
    void Close() { CallOnce(config->EndedCallback, true); }

    engine::Ref<engine::Text> TextField;
    engine::Ref<engine::Button> CloseButton;
};

}  // namespace velmora::ui
