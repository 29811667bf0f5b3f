/*
 * Copies the conditions on entry, registers the copy for events, then checks it at updates until
 * it holds or the command is killed.
 */
#include "script/commands/WaitForConditionCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitForConditionCmd);

void WaitForConditionCmd::OnEnter() {
    watched.emplace(*Conditions);
    watched->RegisterEvents();
    // A condition that already holds ends the command on entry.
    OnUpdate(0);
}

void WaitForConditionCmd::OnUpdate(float) {
    if (!watched || !watched->Evaluate(context)) return;
    StopWatching();
    Finished();
}

void WaitForConditionCmd::StopWatching() {
    if (watched) watched->UnregisterEvents();
    watched.reset();
}

}  // namespace velmora::statemachine
