#pragma once

// Holds the game back while a lesson speaks, and lets it go on: its time, the player's taps, what the sector
// does by itself. A script that is killed in between still sets free what its later steps would have.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class ChangeGameStateCmd : public StateCmd<ChangeGameStateCmd, StateCmdType::ChangeGameState> {
public:
    enum class ChangeGameStateAction : int32_t {
        PauseGame,
        ResumeGame,
        DisableTouch,
        EnableTouch,
        DisableEnemySpawn,
        EnableEnemySpawn,
        ActivateObjectives,    // does nothing any more
        ActivateFlyingChests,  // does nothing any more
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

    void Fields(auto& f) { f("Action", Action); }
    void OnEnter() override;
    void OnKill() override;

    ChangeGameStateAction Action{};
};

}  // namespace velmora::statemachine
