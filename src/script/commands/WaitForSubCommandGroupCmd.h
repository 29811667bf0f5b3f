#pragma once

// Waits until all groups that this script started under an id are over.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForSubCommandGroupCmd
    : public StateCmd<WaitForSubCommandGroupCmd, StateCmdType::WaitForSubCommandGroup> {
public:
    void Fields(auto& f) { f(FIELDS(GroupId)); }
    void OnEnter() override { OnUpdate(0); }
    void OnUpdate(float) override;

    std::string GroupId;
};

}  // namespace velmora::statemachine
