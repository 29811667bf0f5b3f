#pragma once

// Shows a control that was hidden until the player needs it.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class ActivateUICmd : public StateCmd<ActivateUICmd, StateCmdType::ActivateUI> {
public:
    void Fields(auto& f) { f(FIELDS(ButtonId)); }
    void OnEnter() override;

    std::string ButtonId;
};

}  // namespace velmora::statemachine
