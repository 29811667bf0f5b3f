#pragma once

// Switches the beams of the laser that runs this script on or off, or makes them choose a new target.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class LaserBeamCmd : public StateCmd<LaserBeamCmd, StateCmdType::LaserBeam> {
public:
    enum class LaserBeamCmdType : int32_t { Activate, Deactivate, Retarget };

    void Fields(auto& f) { f(FIELDS(ActionType)); }
    void OnEnter() override;

    LaserBeamCmdType ActionType{};
};

}  // namespace velmora::statemachine
