#pragma once

// Waits until a signal is set, and doesn't clear it.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForSignalCmd : public StateCmd<WaitForSignalCmd, StateCmdType::WaitForSignal> {
public:
    void Fields(auto& f) { f(FIELDS(Signal)); }
    void OnEnter() override { OnUpdate(0); }
    void OnUpdate(float) override;

    std::string Signal;
};

}  // namespace velmora::statemachine
