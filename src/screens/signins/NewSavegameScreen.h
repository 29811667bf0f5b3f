#pragma once

// The backend knows a newer game of this player, from another device, and there is no way back.

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class NewSavegameConfig : public ScreenConfig {
public:
    /// Whether the player takes it. False when somebody else has closed the window.
    engine::Callback<bool> EndedCallback;
    std::string CloudHighestSector, CloudDimension;  // "N/A" when unknown
};

class NewSavegameScreen : public ScreenOf<NewSavegameConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("UpdateButton", UpdateButton);
        f.Required("CloudStateText", CloudStateText);
    }
    void OnCreate() override { WhenTapped<&NewSavegameScreen::Update>(UpdateButton, this); }
    void Show(bool firstTime) override;

    engine::Ref<engine::Button> UpdateButton;
    engine::Ref<LocalizableText> CloudStateText;

private:
    void OnBackKey() override {}  // the key doesn't reach what lies below either
    void Update();
};

}  // namespace velmora::ui
