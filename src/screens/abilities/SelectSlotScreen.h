#pragma once

// Asks into which slot an ability shall go. Answers with the slot, or with none when the player cancels.

#include <optional>
#include <vector>

#include "screens/abilities/AbilitySlotUI.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class SelectSlotConfig : public ScreenConfig {
public:
    const PlayerShipAbilityConfig* Ability = nullptr;
    engine::Callback<std::optional<int>> EndedCalback;
};

class SelectSlotScreen : public ScreenOf<SelectSlotConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Name, Description, CoolDown, Stats, ClickCatcher, Slots));
    }
    void Show(bool firstTime) override;
    void OnCreate() override;

private:
    void OnBackKey() override { Cancel(); }
    void Cancel();
    void OnSlot(int slot) { CallOnce(config->EndedCalback, std::optional(slot)); }

    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> Name, Description, Stats;
    engine::Ref<LocalizableText> CoolDown;
    engine::Ref<engine::Button> ClickCatcher;
    std::vector<engine::Ref<SelectSlotUI>> Slots;
};

}  // namespace velmora::ui
