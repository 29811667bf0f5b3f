#pragma once

// For a while the player can tap only what the lesson is about. UnblockButtons ends it, and a script that is
// killed between the two does so as well.

#include <vector>

#include "script/StateCmd.h"

namespace velmora::statemachine {

class BlockButtonsCmd : public StateCmd<BlockButtonsCmd, StateCmdType::BlockButtons> {
public:
    void Fields(auto& f) { f("AllowedButtons", AllowedButtons); }
    void OnEnter() override;
    void OnKill() override;

    std::vector<std::string> AllowedButtons;
};

class UnblockButtonsCmd : public StateCmd<UnblockButtonsCmd, StateCmdType::UnblockButtons> {
public:
    void OnEnter() override;
    void OnKill() override;
};

}  // namespace velmora::statemachine
