#include "screens/abilities/AbilitySlotUI.h"

#include "combat/abilities/AbilityManager.h"
#include "core/Phase.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"

namespace velmora::ui {

REGISTER_COMPONENT(AbilitySelectionUI, Phase::Interface);
REGISTER_COMPONENT(SelectSlotUI, Phase::Interface);

void AbilitySlotUI::ShowSlot(int newSlot) {
    slot = newSlot;
    const PlayerShipAbilityConfig* ability = AbilityManager::Instance().GetAbilityInSlot(slot);
    const auto& picture = ability ? ability->Image : EmptyImage;
    Image->SetSprite(picture);
    if (HighlightImage) HighlightImage->SetSprite(picture);
    Label->SetText(ability ? ability->Name.LocalizedText() : std::string());
    OnUpdate();
}

bool AbilitySlotUI::IsBusy() const {
    const AbilityManager& abilities = AbilityManager::Instance();
    return !abilities.IsAssignable(abilities.GetAbilityInSlot(slot));
}

void AbilitySlotUI::OnUpdate() { CooldownDisplay->SetActive(IsBusy()); }

}  // namespace velmora::ui
