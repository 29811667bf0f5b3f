#pragma once

// Asks whether to start a bounty rush, for an item that the player has or for crystals.

#include "engine/ui/Text.h"
#include "ui/Dialog.h"

namespace velmora::ui {

class InventoryConfirmBountyRushConfig : public ScreenConfig {
public:
    bool CrystalMode = false;
    double Cost = 0;  // in crystals, or in items
    engine::Callback<bool> CloseCallback;
};

class InventoryConfirmBountyRushOverlay : public ScreenOf<InventoryConfirmBountyRushConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, UseItemButton, BuyButton, ItemCount, Cost));
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& opened) override;

private:
    void OnBackKey() override { Cancel(); }
    void Start() { CallOnce(config->CloseCallback, true); }
    void Cancel() { CallOnce(config->CloseCallback, false); }

    engine::Ref<engine::Button> ClickCatcher, UseItemButton, BuyButton;
    engine::Ref<engine::Text> ItemCount, Cost;
};

}  // namespace velmora::ui
