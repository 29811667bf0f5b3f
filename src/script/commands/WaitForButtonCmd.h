#pragma once

// Waits until the player taps a button: "WaitForButton": "UPGRADE_BUTTON". A tap that the tutorial blocks
// doesn't count.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class WaitForButtonCmd : public StateCmd<WaitForButtonCmd, StateCmdType::WaitForButton> {
public:
    void Fields(auto& f) { f(FIELDS(ButtonId)); }
    void OnEnter() override;

    std::string ButtonId;

private:
    void OnTapped() { Finished(); }
};

}  // namespace velmora::statemachine
