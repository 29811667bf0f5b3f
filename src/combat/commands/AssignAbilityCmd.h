#pragma once

// Puts an ability into one of the ship's slots; without an ability it empties the slot.

#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class AssignAbilityCmd : public StateCmd<AssignAbilityCmd, StateCmdType::AssignAbility> {
public:
    void Fields(auto& f) { f(FIELDS(Slot, Ability)); }
    void OnEnter() override;
    void OnKill() override;

    int32_t Slot = 0;
    std::shared_ptr<PlayerShipAbilityConfig> Ability;
};

}  // namespace velmora::statemachine
