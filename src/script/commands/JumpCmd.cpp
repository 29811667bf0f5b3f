#include "script/commands/JumpCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(JumpCmd);

void JumpCmd::OnEnter() {
    if (context && Condition->Evaluate(context))
        context->Jump(JumpLabel);
    else
        Finished();
}

}  // namespace velmora::statemachine
