#include "screens/abilities/AbilityMenuScreen.h"

#include "combat/abilities/AbilityManager.h"
#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "gamedb/TransactionFields.h"
#include "rules/PlayerShipConfigManager.h"
#include "screens/abilities/AbilityInfoUI.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(AbilityMenuScreen);

void AbilityMenuScreen::Show(bool) {
    items.Clear();
    ShowSlots();
    for (const PlayerShipAbilityConfig* ability : PlayerShipConfigManager::Instance().AllAbilities()) {
        auto* entry = items.Add(AbilityEntry, *ScrollContent);
        if (!entry) return;
        entry->SetAbility(*ability);
        Listen<&AbilityMenuScreen::OnEntryClicked>(entry->Clicked);
    }
}

void AbilityMenuScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    items.Clear();
}

void AbilityMenuScreen::ShowSlots() {
    for (size_t slot = 0; slot < Selection.size(); ++slot) Selection[slot]->ShowSlot(static_cast<int>(slot));
}

void AbilityMenuScreen::OnEntryClicked(const PlayerShipAbilityConfig& ability) {
    const auto question = std::make_shared<SelectSlotConfig>();
    question->Ability = &ability;
    question->EndedCalback =
        Callback<std::optional<int>>::Do(this, [this, &ability](std::optional<int> slot) {
            if (slot) Assign(ability, *slot);
        });
    OpenScreen(SelectSlotScreen, question, &SelectSlotConfig::EndedCalback, {.IsOverlay = true});
}

/// Puts the ability into the chosen slot, and takes it out of the one that it was in.
void AbilityMenuScreen::Assign(const PlayerShipAbilityConfig& ability, int chosen) {
    AbilityManager& abilities = AbilityManager::Instance();
    for (int slot = 0; slot < AbilityManager::kSlots; ++slot) {
        const PlayerShipAbilityConfig* held = abilities.GetAbilityInSlot(slot);
        if (slot == chosen)
            abilities.AssignAbility(slot, &ability, kTellNow);
        else if (held && held->Id == ability.Id)
            abilities.AssignAbility(slot, nullptr, kTellNow);
    }
    ShowSlots();
    if (chosen < std::ssize(Selection)) Selection[static_cast<size_t>(chosen)]->Pulse();
}

}  // namespace velmora::ui
