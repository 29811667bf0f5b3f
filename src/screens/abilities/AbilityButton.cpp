#include "screens/abilities/AbilityButton.h"

#include <cmath>

#include "combat/abilities/AbilityManager.h"
#include "core/Phase.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "core/texts/GameUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(AbilityButton, Phase::Interface);
REGISTER_COMPONENT(AbilityUI);

void AbilityButton::OnActivate() {
    Listen<&AbilityButton::OnClicked>(Button->Clicked);
    Listen<&AbilityButton::ShowState>(AbilityManager::Instance().AbilityStateChanged);
    Listen<&AbilityButton::ShowState>(AbilityManager::Instance().Reset);
    Listen<&AbilityButton::ShowName>(LanguageManager::LanguageChanged);
}

void AbilityButton::SetAbility(const PlayerShipAbilityConfig* newAbility) {
    ability = newAbility;
    const auto& picture = ability ? ability->Image : DefaultImage;
    Image->SetSprite(picture);
    if (Highlight) Highlight->SetSprite(picture);
    DisabledImage->SetSprite(ability ? ability->DeactivatedImage : DefaultImage);
    Button->SetTutorialId(ability ? "ABILITY_" + ability->Id + "_BUTTON" : "");
    ShowName();
    ShowState();
}

void AbilityButton::ShowName() {
    Description->SetText(ability ? ability->Name.LocalizedText() : std::string());
}

void AbilityButton::ShowState() {
    const AbilityManager& abilities = AbilityManager::Instance();
    const AbilityState state = abilities.GetState(ability);
    const bool isReady = state == AbilityState::Available && !abilities.IsAbilityBlocked(ability);
    Button->SetInteractable(isReady && ability && ability->Ability);
    DisabledImage->Owner().SetActive(!isReady);
    if (AtWork) AtWork->SetActive(state == AbilityState::Active);
    Timer->Owner().SetActive(state == AbilityState::Cooldown);
    OnUpdate();
}

void AbilityButton::OnUpdate() {
    if (!Timer->Owner().IsActiveSelf()) return;
    const float seconds = AbilityManager::Instance().GetRemainingCooldown(ability);
    const int tenths = static_cast<int>(std::lround(seconds * 10));
    if (tenths == shownTenths) return;
    shownTenths = tenths;
    Timer->SetText(util::GameUtil::DoubleToOneDecimal(seconds) + "s");
}

void AbilityButton::OnClicked() {
    if (ability) Clicked(*ability);
}

// ---- the slots ----

void AbilityUI::OnActivate() {
    Listen<&AbilityUI::OnAbilityAssigned>(AbilityManager::Instance().AbilityAssigned);
    for (const auto& button : Buttons) Listen<&AbilityUI::OnClicked>(button->Clicked);
}

void AbilityUI::OnStart() {
    for (size_t slot = 0; slot < Buttons.size(); ++slot)
        Buttons[slot]->SetAbility(AbilityManager::Instance().GetAbilityInSlot(static_cast<int>(slot)));
}

void AbilityUI::OnAbilityAssigned(int slot, const PlayerShipAbilityConfig* ability) {
    if (slot >= 0 && slot < std::ssize(Buttons)) Buttons[static_cast<size_t>(slot)]->SetAbility(ability);
}

void AbilityUI::OnClicked(const PlayerShipAbilityConfig& ability) {
    AbilityManager::Instance().UseAbility(ability);
}

}  // namespace velmora::ui
