/*
 * Builds the list of bosses from the event's configuration and the player's progress. Init draws
 * it once the base class has taken the config, and UpdateBosses can run again at any later change
 * because it rebuilds the list from nothing. The entries come from a pool and go back when the
 * screen is released.
 */
#include "screens/events/RegularEventBossScreen.h"

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(RegularEventBossScreen, Phase::Interface);

void RegularEventBossScreen::OnCreate() {
    EventBossScreen::OnCreate();
    WhenTapped<&RegularEventBossScreen::Attack>(AttackButton, this);
}

void RegularEventBossScreen::Init(const ScreenConfigPtr& given) {
    EventBossScreen::Init(given);
    if (EPDouberUI) EPDouberUI->SetConfig(config->EventConfig);
    UpdateBosses();
}

void RegularEventBossScreen::UpdateBosses() {
    using enum RegularEventBossEntryUI::State;
    levelEntries.Clear();
    if (!Event().EventBosses) return AttackButton->SetInteractable(false);
    const auto& bosses = Event().EventBosses->Bosses;
    // Progress() counts from 1, the list from 0. After the last boss, `current` equals `count`: no
    // entry is current and the attack button is off.
    const int count = static_cast<int>(bosses.size()), current = Progress() - 1;
    for (int i = 0; i < count; ++i) {
        auto* entry = levelEntries.Add(MissionEntry, ScrollView->Content()->Owner());
        if (!entry) return;
        entry->SetData(i, bosses[i], Event());
        entry->SetState(i < current ? Completed : i == current ? Current : Uncompleted);
        // Each new entry goes in front of the earlier ones, which leaves the first boss last, at
        // the bottom.
        entry->Owner().SetSiblingIndex(0);
    }
    AttackButton->SetInteractable(current < count);
    // Scrolls to the current boss: the third of five gives 2 / 4 = 0.5. With all five defeated, 5
    // / 4 is capped at 1. A single boss would mean dividing by zero, hence the 0.
    ScrollView->SetVerticalPosition(
        count > 1 ? std::min(1.0f, static_cast<float>(current) / static_cast<float>(count - 1)) : 0);
}

void RegularEventBossScreen::onObjectReleased(engine::Object& released) {
    EventBossScreen::onObjectReleased(released);
    levelEntries.Clear();
}

}  // namespace velmora::ui
