#pragma once

// A script command that stops or resumes a part of the game, such as during a tutorial: the game time, the
// player's taps, or what the sector does by itself. When a script is killed, its remaining commands of this
// kind still run, so that nothing stays blocked.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class ChangeGameStateCmd : public AlwaysCmd<ChangeGameStateCmd, StateCmdType::ChangeGameState> {
public:
    enum class ChangeGameStateAction : int32_t {
        PauseGame,
        ResumeGame,
        DisableTouch,
        EnableTouch,
        DisableEnemySpawn,
        EnableEnemySpawn,
        // These two do nothing. They stay because stored scripts contain the numbers of the values.
        ActivateObjectives,
        ActivateFlyingChests,
        TriggerBoss,
        DisableSectorJump,
        EnableSectorJump,
        DisableBossReward,
        EnableBossReward,
        DisableBossSpawn,
        EnableBossSpawn,
        DisableAutoEscape,
        EnableAutoEscape,
        DisableAutoRewrdTrigger,
        EnableAutoRewardTrigger,
        DisableTouchTutorial,
        EnableTouchTutorial
    };

    void Fields(auto& f) { f(FIELDS(Action)); }

    ChangeGameStateAction Action{};

protected:
    void Apply() override;
};

}  // namespace velmora::statemachine
