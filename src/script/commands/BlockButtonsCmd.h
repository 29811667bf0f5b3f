#pragma once

// Blocks all buttons except AllowedButtons during a lesson, until UnblockButtons. A script that is killed in
// between unblocks them, too.

#include <vector>

#include "script/StateCmd.h"

namespace velmora::statemachine {

class BlockButtonsCmd : public StateCmd<BlockButtonsCmd, StateCmdType::BlockButtons> {
public:
    void Fields(auto& f) { f(FIELDS(AllowedButtons)); }
    void OnEnter() override;
    void OnKill() override;

    std::vector<std::string> AllowedButtons;
};

class UnblockButtonsCmd : public AlwaysCmd<UnblockButtonsCmd, StateCmdType::UnblockButtons> {
protected:
    void Apply() override;
};

}  // namespace velmora::statemachine
