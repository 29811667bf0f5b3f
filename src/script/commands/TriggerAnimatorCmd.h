#pragma once

// Triggers an animation of the script's object, such as a boss opening its jaws. The script can wait for a
// named event of that animation.

#include "script/StateCmd.h"

namespace velmora::statemachine {

class TriggerAnimatorCmd : public StateCmd<TriggerAnimatorCmd, StateCmdType::TriggerAnimator> {
public:
    void Fields(auto& f) { f(FIELDS(Trigger, Wait, Event)); }
    void OnEnter() override;

    std::string Trigger;
    bool Wait = false;  // for Event; without an Animator, the script then waits for ever
    std::string Event;  // the animation event to wait for

private:
    void OnEvent() { Finished(); }
};

}  // namespace velmora::statemachine
