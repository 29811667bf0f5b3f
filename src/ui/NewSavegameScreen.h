#pragma once

// The backend knows a newer game of this player, from another device, and there is no way back.

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora {

class NewSavegameScreen : public Dialog {
public:
    class Config : public ScreenConfig {
    public:
        engine::Callback<> EndedCallback;
        std::string CloudHighestSector, CloudDimension;  // "N/A" when unknown
    };

    void Fields(engine::FieldList& f) {
        f.Required("UpdateButton", UpdateButton);
        f.Required("CloudStateText", CloudStateText);
    }
    void OnCreate() override { Listen<&NewSavegameScreen::Update>(UpdateButton, this); }
    void Init(const ScreenConfigPtr& opened) override { config = std::dynamic_pointer_cast<Config>(opened); }
    void Show(bool firstTime) override;

    engine::Ref<engine::Button> UpdateButton;
    engine::Ref<LocalizableText> CloudStateText;

private:
    void OnBackKey() override {}  // the key doesn't reach what lies below either
    void Update();

    std::shared_ptr<Config> config;
};

}  // namespace velmora
