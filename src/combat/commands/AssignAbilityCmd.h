#pragma once

// Puts an ability into one of the ship's slots; without an ability it empties the slot.

#include "core/config/ship/PlayerShipAbilityConfig.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class AssignAbilityCmd : public AlwaysCmd<AssignAbilityCmd, StateCmdType::AssignAbility> {
public:
    void Fields(auto& f) { f(FIELDS(Slot, Ability)); }

    int32_t Slot = 0;
    std::shared_ptr<PlayerShipAbilityConfig> Ability;

protected:
    void Apply() override;
};

}  // namespace velmora::statemachine
