/*
 * Sets, raises or lowers a variable of the run and ends within OnEnter.
 */
#include "script/commands/ContextVariableCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(ContextVariableCmd);

void ContextVariableCmd::OnEnter() {
    Change();
    Finished();
}

void ContextVariableCmd::Change() {
    if (Action == ContextVariableAction::Set) return context->StoreVariable(VariableName, Value);
    const auto old = context->GetVariable(VariableName);
    // Add and Subtract need a stored value: 3 minus 1 stores 2, but an unknown variable stays
    // unknown.
    if (!old) return;
    if (Action == ContextVariableAction::Add) context->StoreVariable(VariableName, *old + Value);
    if (Action == ContextVariableAction::Subtract) context->StoreVariable(VariableName, *old - Value);
}

}  // namespace velmora::statemachine
