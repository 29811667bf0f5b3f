#include "screens/abilities/SelectSlotScreen.h"

#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/texts/GameUtil.h"
#include "rules/TutorialManager.h"
#include "screens/abilities/AbilityInfoUI.h"

namespace GameUtil = velmora::util::GameUtil;

namespace velmora::ui {

REGISTER_COMPONENT(SelectSlotScreen);

void SelectSlotScreen::OnCreate() {
    WhenTapped<&SelectSlotScreen::Cancel>(ClickCatcher, this);
    for (const auto& slot : Slots) slot->Clicked.Add<&SelectSlotScreen::OnSlot>(this);
}

void SelectSlotScreen::Show(bool) {
    for (size_t i = 0; i < Slots.size(); ++i) Slots[i]->ShowSlot(static_cast<int>(i));
    const PlayerShipAbilityConfig* ability = config->Ability;
    if (!ability) return;
    Image->SetSprite(ability->Image);
    Name->SetText(ability->Name.LocalizedText());
    Description->SetText(ability->Description.LocalizedText());
    CoolDown->SetText(GameUtil::DoubleToText(ability->GetCooldown()));
    Stats->SetText(StatText(*ability, GameUtil::DoubleToFormatedString(FinalAbilityValue(*ability))));
}

void SelectSlotScreen::Cancel() {
    if (TutorialManager::Instance().IsButtonAllowed("CLICK_CATCHER"))
        CallOnce(config->EndedCalback, std::optional<int>());
}

}  // namespace velmora::ui
