#pragma once

// The target of Jump commands.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class LabelCmd : public StateCmd<LabelCmd, StateCmdType::Label> {
public:
    void Fields(auto& f) { f(FIELDS(Label)); }
    void OnEnter() override { Finished(); }

    std::string Label;
};

}  // namespace velmora::statemachine
