#pragma once

// Sells permanent boosts for dark matter: six offers, which are the cheapest levels that the player doesn't
// own yet. After a purchase, another offer takes its place. From here the ship also jumps into the next
// dimension, which pays out the collected dark matter.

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
        f.Required(FIELDS(Slots, JumpButton, InfoButton, ConfirmJumpScreen, BoosterInfoScreen));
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
