#pragma once

// All that dark matter has bought so far: how much each value gained, and through how many levels.

#include "ui/LocalizableText.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class BoosterInfoScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required("MgValue", MgValue), f.Required("MgCount", MgCount);
        f.Required("MissileValue", MissileValue), f.Required("MisileCount", MisileCount);
        f.Required("ShieldValue", ShieldValue), f.Required("ShieldCount", ShieldCount);
        f.Required("AbilityValue", AbilityValue), f.Required("AbilityCount", AbilityCount);
        f.Required("CreditsValue", CreditsValue), f.Required("CreditsCount", CreditsCount);
        f.Required("DarkMatterValue", DarkMatterValue), f.Required("DarkMatterCount", DarkMatterCount);
        f.Required("AscensionCount", AscensionCount);
    }
    void Init(const ScreenConfigPtr& opened) override;

private:
    using Label = engine::Ref<engine::Text>;
    Label MgValue, MgCount, MissileValue, MisileCount, ShieldValue, ShieldCount, AbilityValue, AbilityCount,
        CreditsValue, CreditsCount, DarkMatterValue, DarkMatterCount;
    Label AscensionCount;  // dimension jumps
};

}  // namespace velmora::ui
