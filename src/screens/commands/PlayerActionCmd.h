#pragma once

// Does what the player could do, or keeps the ship from doing it.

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

    void Fields(auto& f) { f("ActionType", ActionType); }
    void OnEnter() override;

    PlayerActionType ActionType{};

private:
    void Act() const;
};

}  // namespace velmora::statemachine
