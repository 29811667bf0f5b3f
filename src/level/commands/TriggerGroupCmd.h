#pragma once

// Sends a group into the sector: an enemy for a lesson to shoot at. The level refuses it while another group
// fights.

#include "core/config/boosts/InstantBoostConfig.h"
#include "engine/Template.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class TriggerGroupCmd : public StateCmd<TriggerGroupCmd, StateCmdType::TriggerGroup, 2> {
public:
    void Fields(auto& f) {
        f("Group", Group);
        if (f.Version() >= 2) f("InstantBoost", InstantBoost);
    }
    void OnEnter() override;

    std::shared_ptr<engine::Template> Group;
    std::shared_ptr<InstantBoostConfig> InstantBoost;  // stored, but nothing asks for it any more
};

}  // namespace velmora::statemachine
