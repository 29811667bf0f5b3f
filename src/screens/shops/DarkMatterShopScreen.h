#pragma once

// Dark matter buys permanent boosts: six offers, each the next level of one, and another in the place of what
// was bought. From here the ship also leaps into the next dimension, which pays the dark matter out.

#include <vector>

#include "screens/shops/ConfirmDimensionJumpUI.h"
#include "screens/shops/DarkMatterShopEntryUI.h"
#include "ui/MenuScreen.h"
#include "ui/OpenScreen.h"

namespace velmora::ui {

class DarkMatterShopScreen : public MenuScreen {
public:
    void Fields(engine::FieldList& f) {
        MenuScreen::Fields(f);
        f.Required("Slots", Slots), f.Required("JumpButton", JumpButton);
        f.Required("InfoButton", InfoButton);
        f.Required("ConfirmJumpScreen", ConfirmJumpScreen);
        f.Required("BoosterInfoScreen", BoosterInfoScreen);
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    void OnEntryClicked(DarkMatterShopEntryUI& entry);
    void OnJump();
    void OnInfo();

    std::vector<engine::Ref<DarkMatterShopEntryUI>> Slots;
    engine::Ref<TutorialAwareButton> JumpButton, InfoButton;
    ScreenReference<ConfirmDimensionJumpConfig> ConfirmJumpScreen;
    ScreenReference<SimpleScreenConfig> BoosterInfoScreen;
};

}  // namespace velmora::ui
