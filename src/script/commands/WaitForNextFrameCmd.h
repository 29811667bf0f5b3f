#pragma once

// Goes on in the next frame, even while the game is paused.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForNextFrameCmd : public StateCmd<WaitForNextFrameCmd, StateCmdType::WaitForNextFrame> {
public:
    void OnEnter() override {}
    void OnUpdate(float) override { Finished(); }
};

}  // namespace velmora::statemachine
