/*
 * Fills the dialog from its offer and gives the offer's reward handler to the advertisement
 * button; that button's result and a tap on the close button, which counts as false, both end in
 * ClosedCallback.
 */
#include "screens/gifts/FlyingChestScreen.h"

namespace velmora::ui {

REGISTER_COMPONENT(FlyingChestScreen);

void FlyingChestScreen::OnCreate() {
    WhenTapped<&FlyingChestScreen::OnCloseButton>(CloseButton, this);
    WatchButton->AdClosed.Add<&FlyingChestScreen::OnAdClosed>(this);
}

void FlyingChestScreen::Show(bool) {
    WatchButton->SetRewardHandler(config->Content);
    Icon->SetSprite(config->ItemImage);
    Header->SetText(config->Header);
    Description->SetText(config->Description);
    const bool isGold = config->Rarity == FlyingChestRarity::Gold;
    GoldFrame->SetActive(isGold);
    GoldText->SetActive(isGold);
    SilverText->SetActive(!isGold);
}

}  // namespace velmora::ui
