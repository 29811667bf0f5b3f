/*
 * Asks the context on entry and at each update; an id without active groups finishes at once.
 */
#include "script/commands/WaitForSubCommandGroupCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitForSubCommandGroupCmd);

void WaitForSubCommandGroupCmd::OnUpdate(float) {
    if (!context->IsSubGroupActive(GroupId)) Finished();
}

}  // namespace velmora::statemachine
