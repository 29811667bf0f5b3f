/*
 * Fills a dialog with an amount and its price, then answers through the config's CloseCallback:
 * true from Confirm, false from Refuse.
 */
#include "screens/rewards/ShipPartBoosterConfirmScreen.h"

#include "core/texts/GameUtil.h"
#include "rules/TutorialManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartBoosterConfirmScreen);

void ShipPartBoosterConfirmScreen::OnCreate() {
    WhenTapped<&ShipPartBoosterConfirmScreen::Confirm>(ConfirmButton, this);
    WhenTapped<&ShipPartBoosterConfirmScreen::Refuse>(ClickCatcher, this);
}

void ShipPartBoosterConfirmScreen::Show(bool) {
    Description->SetText(config->Amount);
    ScrapIcon->SetActive(config->IsScrap);
    CrystalIcon->SetActive(!config->IsScrap);
    Cost->SetText(util::GameUtil::DoubleToFormatedString(config->Cost));
}

void ShipPartBoosterConfirmScreen::Refuse() {
    // The back key comes here too, so the tutorial can block both ways of refusing.
    if (TutorialManager::Instance().IsButtonAllowed("CLICK_CATCHER")) CallOnce(config->CloseCallback, false);
}

}  // namespace velmora::ui
