#pragma once

// Goes on in the next frame, also while the game stands still.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForNextFrameCmd : public StateCmd<WaitForNextFrameCmd, StateCmdType::WaitForNextFrame> {
public:
    void OnEnter() override {}
    void OnUpdate(float) override { Finished(); }
};

}  // namespace velmora::statemachine
