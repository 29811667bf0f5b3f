#include "combat/commands/SelfDestructCmd.h"

#include "combat/Destructible.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SelfDestructCmd);

void SelfDestructCmd::OnEnter() {
    const engine::Object* object = context->ContextGameObject();
    if (auto* body = object ? object->Get<Destructible>() : nullptr) body->SelfDestruct();
    Finished();
}

}  // namespace velmora::statemachine
