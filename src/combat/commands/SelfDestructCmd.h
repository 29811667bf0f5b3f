#pragma once

// The ship blows itself up, and pays as if it had been shot.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SelfDestructCmd : public ContextCmd<SelfDestructCmd, StateCmdType::SelfDestruct> {
public:
    void OnEnter() override;
};

}  // namespace velmora::statemachine
