#pragma once

// Lets the script's object play something: a boss opens his jaws. The script can wait for a named moment of
// that animation.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class TriggerAnimatorCmd : public ContextCmd<TriggerAnimatorCmd, StateCmdType::TriggerAnimator> {
public:
    void Fields(auto& f) { f("Trigger", Trigger), f("Wait", Wait), f("Event", Event); }
    void OnEnter() override;

    std::string Trigger;
    bool Wait = false;
    std::string Event;  // the moment to wait for

private:
    void OnEvent() { Finished(); }
};

}  // namespace velmora::statemachine
