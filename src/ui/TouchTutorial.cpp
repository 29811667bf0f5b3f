/*
 * Adds up the time without a touch while the hint is welcome, and shows the hint after more than
 * two seconds. A touch hides it and starts the wait again.
 */
#include "ui/TouchTutorial.h"

#include "core/Phase.h"
#include "core/conditions/ConditionWorld.h"
#include "core/time/TimeManager.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "ui/MenuPause.h"

namespace velmora {

REGISTER_COMPONENT(TouchTutorial, Phase::Interface);

void TouchTutorial::Hide() {
    elapsedTime = 0;
    Container->SetActive(false);
}

void TouchTutorial::NotifyTouch() {
    if (Instance()) Instance()->Hide();
}

void TouchTutorial::SetSuspended(bool on) {
    if (Instance()) Instance()->suspended = on;
}

void TouchTutorial::OnUpdate() {
    constexpr float patience = 2;  // seconds
    // While the hint is visible or unwelcome the time stands still, but it isn't lost: after a
    // menu the wait goes on where it stopped.
    if (Container->IsActiveSelf() || !IsWelcome()) return;
    elapsedTime += TimeManager::DeltaTime();
    if (elapsedTime > patience) Container->SetActive(true);
}

bool TouchTutorial::IsWelcome() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    if (suspended || TimeManager::CutsceneActive() || progress.Dimension() > 1) return false;
    if (MenuPause::IsMenuOpen()) return false;
    if (progress.HighestSector() <= 2) return true;

    // In later sectors it appears only for players of these test groups, and only in boss fights.
    const std::string& group = GameContext::Instance().ABGroup();
    if (group != "tutorial_v14_test" && group != "tutorial_v14_test_easy") return false;
    const auto level = LevelWorld::Current ? LevelWorld::Current->SectorState() : std::nullopt;
    if (level == LevelState::BossFight) return true;
    // In a level outside a boss fight the wait starts over, so the hint can't appear the moment
    // the fight begins. Without a level state the time is kept.
    if (level) elapsedTime = 0;
    return false;
}

}  // namespace velmora
