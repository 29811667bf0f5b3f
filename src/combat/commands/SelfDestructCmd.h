#pragma once

// Destroys the script's enemy. The player gets credits as if the enemy had been shot.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SelfDestructCmd : public StateCmd<SelfDestructCmd, StateCmdType::SelfDestruct> {
public:
    void OnEnter() override;
};

}  // namespace velmora::statemachine
