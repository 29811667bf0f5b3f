#pragma once

// Starts a group in the sector, such as an enemy for a tutorial lesson. The level refuses it while another
// group is active.

#include "core/config/boosts/InstantBoostConfig.h"
#include "engine/Template.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class TriggerGroupCmd : public StateCmd<TriggerGroupCmd, StateCmdType::TriggerGroup, 2> {
public:
    void Fields(auto& f) {
        f(FIELDS(Group));
        if (f.Version() >= 2) f(FIELDS(InstantBoost));
    }
    void OnEnter() override;

    std::shared_ptr<engine::Template> Group;
    std::shared_ptr<InstantBoostConfig> InstantBoost;  // stored, but has no effect
};

}  // namespace velmora::statemachine
