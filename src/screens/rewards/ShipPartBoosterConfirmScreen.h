#pragma once

// Asks whether to buy an amount of ship-part fragments for crystals or for scrap. No code and no template
// opens it.

#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class ShipPartBoosterConfirmConfig : public ScreenConfig {
public:
    int Amount = 0;        // fragments
    bool IsScrap = false;  // otherwise crystals
    double Cost = 0;
    engine::Callback<bool> CloseCallback;
};

class ShipPartBoosterConfirmScreen : public ScreenOf<ShipPartBoosterConfirmConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ConfirmButton, ClickCatcher, ScrapIcon, CrystalIcon, Cost, Description));
    }
    void Show(bool firstTime) override;
    void OnCreate() override;

private:
    void OnBackKey() override { Refuse(); }
    void Confirm() { CallOnce(config->CloseCallback, true); }
    void Refuse();

    engine::Ref<TutorialAwareButton> ConfirmButton;
    engine::Ref<engine::Button> ClickCatcher;
    engine::Ref<engine::Object> ScrapIcon, CrystalIcon;
    engine::Ref<engine::Text> Cost;
    engine::Ref<LocalizableText> Description;
};

}  // namespace velmora::ui
