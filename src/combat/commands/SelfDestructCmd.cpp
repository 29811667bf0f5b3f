/*
 * Calls SelfDestruct on the context's Destructible, if there is one, and finishes at once either
 * way.
 */
#include "combat/commands/SelfDestructCmd.h"

#include "combat/Destructible.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SelfDestructCmd);

void SelfDestructCmd::OnEnter() {
    if (auto* body = context->Get<Destructible>()) body->SelfDestruct();
    Finished();
}

}  // namespace velmora::statemachine
