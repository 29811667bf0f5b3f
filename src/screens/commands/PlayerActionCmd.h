#pragma once

// A script command that acts in the player's place, or switches the ship's guns off and on.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class PlayerActionCmd : public StateCmd<PlayerActionCmd, StateCmdType::PlayerAction> {
public:
    enum class PlayerActionType : int32_t {
        ShootRocket,
        CloseMenu,
        ResetAbilities,
        DeactivateMG,
        ActivateMG
    };

    void Fields(auto& f) { f(FIELDS(ActionType)); }
    void OnEnter() override;

    PlayerActionType ActionType{};

private:
    void Act() const;
};

}  // namespace velmora::statemachine
