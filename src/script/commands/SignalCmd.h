#pragma once

// Sets or clears a signal. Every script and every lesson of the tutorial can wait for it.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class SignalCmd : public StateCmd<SignalCmd, StateCmdType::Signal> {
public:
    enum class SignalCmdType : int32_t { Clear, Set };

    void Fields(auto& f) { f(FIELDS(ActionType, Signal)); }
    void OnEnter() override;

    SignalCmdType ActionType{};
    std::string Signal;
};

}  // namespace velmora::statemachine
