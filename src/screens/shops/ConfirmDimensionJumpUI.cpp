/*
 * Shows the figures of a dimension jump, all taken from the config, and lets the player jump or
 * cancel. Init fills the labels and decides from the current sector whether the jump is open.
 * Cancel answers the opener with false through EndedCallback.
 */
#include "screens/shops/ConfirmDimensionJumpUI.h"

#include "core/config/GlobalConfig.h"
#include "core/texts/GameUtil.h"
#include "rules/TutorialManager.h"

using velmora::util::GameUtil::DoubleFactorToFormatedstring;
using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(ConfirmDimensionJumpUI);

void ConfirmDimensionJumpUI::OnCreate() {
    WhenTapped<&ConfirmDimensionJumpUI::Cancel>(ClickCatcher, this);
    WhenTapped<&ConfirmDimensionJumpUI::Cancel>(CloseButton, this);
    WhenTapped<&ConfirmDimensionJumpUI::Jump>(JumpButton, this);
}

void ConfirmDimensionJumpUI::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    CollectedDarkMatter->SetText(DoubleToFormatedString(config->CollectedDarkMatter));
    BossCount->SetText(DoubleToFormatedString(config->BossCount));
    DarkMatterAmount->SetText(DoubleToFormatedString(config->DarkMatterAmount));
    MissileStormAmount->SetText(config->MissileStormAmount);
    CurrentSector->SetText(config->CurrentSector);
    NextSector->SetText(config->NextSector);
    CurrentBonus->SetText(DoubleFactorToFormatedstring(config->CurrentBonus));
    NextBonus->SetText(DoubleFactorToFormatedstring(config->NextBonus));

    const int unlockSector = GlobalConfig::Instance().DDrive.UnlockSector;
    // The unlock sector itself already counts: if it were 50, sector 49 would lock the button and
    // show the 50, while sector 50 would open the jump and hide the text.
    const bool isOpen = config->CurrentSector >= unlockSector;
    JumpButton->SetInteractable(isOpen);
    JumpUnlockText->SetText(unlockSector);
    JumpUnlockText->Owner().SetActive(!isOpen);
}

void ConfirmDimensionJumpUI::Cancel() {
    // Serves both ClickCatcher and CloseButton, so a tutorial that blocks this one name blocks
    // both.
    if (TutorialManager::Instance().IsButtonAllowed("ClickCatcher")) CallOnce(config->EndedCallback, false);
}

}  // namespace velmora::ui
