#pragma once

// Asks before the ship jumps into the next dimension, and shows what the jump pays out now and at which
// sector it would pay more.

#include "rules/DimensionJumpOffer.h"
#include "ui/Dialog.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class ConfirmDimensionJumpConfig : public ScreenConfig, public DimensionJumpOffer {
public:
    ConfirmDimensionJumpConfig() : DimensionJumpOffer(Now()) {}

    engine::Callback<bool> EndedCallback;  // true: jump
};

class ConfirmDimensionJumpUI : public ScreenOf<ConfirmDimensionJumpConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, CollectedDarkMatter, BossCount, DarkMatterAmount, MissileStormAmount,
                          CurrentSector, CurrentBonus, NextSector, NextBonus, JumpUnlockText, JumpButton));
        f(FIELDS(CloseButton));
    }
    void OnCreate() override;
    void Init(const ScreenConfigPtr& opened) override;

private:
    void OnBackKey() override { Cancel(); }
    void Cancel();
    void Jump() { CallOnce(config->EndedCallback, true); }

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    engine::Ref<engine::Text> CollectedDarkMatter, BossCount;
    engine::Ref<LocalizableText> DarkMatterAmount, MissileStormAmount, CurrentSector, CurrentBonus,
        NextSector, NextBonus;
    engine::Ref<LocalizableText> JumpUnlockText;  // only while it is too early
    engine::Ref<TutorialAwareButton> JumpButton;
};

}  // namespace velmora::ui
