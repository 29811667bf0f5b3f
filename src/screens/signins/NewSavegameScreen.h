#pragma once

// Shown when the backend has a newer savegame of this player, from another device. The player can only switch
// to it.

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class NewSavegameConfig : public ScreenConfig {
public:
    /// Whether the player takes it. False when other code has closed the window.
    engine::Callback<bool> EndedCallback;
    std::string CloudHighestSector, CloudDimension;  // "N/A" when unknown
};

class NewSavegameScreen : public ScreenOf<NewSavegameConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(UpdateButton, CloudStateText)); }
    void OnCreate() override { WhenTapped<&NewSavegameScreen::Update>(UpdateButton, this); }
    void Show(bool firstTime) override;

    engine::Ref<engine::Button> UpdateButton;
    engine::Ref<LocalizableText> CloudStateText;

private:
    void OnBackKey() override {}  // the key must not close the screen below either
    void Update();
};

}  // namespace velmora::ui
