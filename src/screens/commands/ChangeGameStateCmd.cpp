/*
 * Carries out one action of a script by offering it to three helpers in turn: for time, for
 * touches and for the level. Each helper picks out the actions it knows and ignores the others, so
 * a new action needs a branch in the helper it belongs to. The touch controller and the level are
 * changed only if they exist at that moment; nothing is kept for later.
 */
#include "screens/commands/ChangeGameStateCmd.h"

#include "core/time/TimeManager.h"
#include "level/LevelContext.h"
#include "screens/fight/TouchController.h"
#include "ui/TouchTutorial.h"

namespace velmora::statemachine {

REGISTER_COMMAND(ChangeGameStateCmd);

namespace {

using Action = ChangeGameStateCmd::ChangeGameStateAction;

void ChangeTime(Action action) {
    // The outer check is needed because the target is 1 for ResumeGame and 0 for anything else:
    // without it, an action such as EnableTouch would stop the game.
    if (action == Action::PauseGame || action == Action::ResumeGame)
        TimeManager::Instance().FadeTimeFactor(action == Action::ResumeGame ? 1 : 0, 0.3f,
                                               util::SplineEasing::CubicOut);
}

void ChangeTouches(Action action) {
    if (auto* touches = ui::TouchController::Instance()) {
        if (action == Action::DisableTouch) touches->IgnoreTouches();
        if (action == Action::EnableTouch) touches->EnableTouches();
    }
    // The tutorial is suspended through a static call, so this works without a touch controller.
    if (action == Action::DisableTouchTutorial) TouchTutorial::SetSuspended(true);
    if (action == Action::EnableTouchTutorial) TouchTutorial::SetSuspended(false);
}

void ChangeLevel(Action action, LevelContext& level) {
    switch (action) {
        case Action::DisableEnemySpawn:
            return level.DisableAutoTriggerLevelEnemies();
        case Action::EnableEnemySpawn:
            return level.EnableAutoTriggerLevelEnemies();
        case Action::TriggerBoss:
            return level.SwitchToBossIntroState();
        case Action::DisableSectorJump:
            return level.DelaySectorJump();
        case Action::EnableSectorJump:
            return level.ResumeSectorJump();
        case Action::DisableBossReward:
            return level.DelayBossReward();
        case Action::EnableBossReward:
            return level.ResumeBossReward();
        case Action::DisableBossSpawn:
            return level.DelayBossSpawn();
        case Action::EnableBossSpawn:
            return level.ResumeBossSpawn();
        // Both actions of a pair share one setter, and the comparison gives its argument:
        // DisableAutoEscape passes false, EnableAutoEscape true.
        case Action::DisableAutoEscape:
        case Action::EnableAutoEscape:
            return level.SetAutoEscapeMode(action == Action::EnableAutoEscape);
        case Action::DisableAutoRewrdTrigger:
        case Action::EnableAutoRewardTrigger:
            return level.SetAutoCloseRewards(action == Action::EnableAutoRewardTrigger);
        // Actions for time and touches end here, as do the two without an effect.
        default:
            return;
    }
}

}  // namespace

void ChangeGameStateCmd::Apply() {
    ChangeTime(Action);
    ChangeTouches(Action);
    if (LevelContext* level = LevelContext::Instance()) ChangeLevel(Action, *level);
}

}  // namespace velmora::statemachine
