/*
 * Jumps if the condition holds, and can check that the label exists in the script.
 */
#include "script/commands/JumpCmd.h"

#include "script/StateCmdList.h"
#include "script/StateMachineContext.h"
#include "script/commands/LabelCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(JumpCmd);

void JumpCmd::OnEnter() {
    // Finished is left out after a jump, because the run then goes on from the label.
    if (Condition->Evaluate(context))
        context->Jump(JumpLabel);
    else
        Finished();
}

std::string JumpCmd::FindFault(const StateCmdList& script) const {
    for (const LabelCmd* label : script.GetCommands<LabelCmd>())
        if (label->Label == JumpLabel) return {};
    return "this script has no label \"" + JumpLabel + "\"";
}

}  // namespace velmora::statemachine
