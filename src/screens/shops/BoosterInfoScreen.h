#pragma once

// All that dark matter has bought so far: how much each value gained, and through how many levels.

#include "ui/LocalizableText.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class BoosterInfoScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required(FIELDS(MgValue, MgCount, MissileValue, MisileCount, ShieldValue, ShieldCount, AbilityValue,
                          AbilityCount, CreditsValue, CreditsCount, DarkMatterValue, DarkMatterCount,
                          AscensionCount));
    }
    void Init(const ScreenConfigPtr& opened) override;

private:
    using Label = engine::Ref<engine::Text>;
    Label MgValue, MgCount, MissileValue, MisileCount, ShieldValue, ShieldCount, AbilityValue, AbilityCount,
        CreditsValue, CreditsCount, DarkMatterValue, DarkMatterCount;
    Label AscensionCount;  // dimension jumps
};

}  // namespace velmora::ui
