#include "script/commands/SpawnSubCommandGroupCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SpawnSubCommandGroupCmd);

void SpawnSubCommandGroupCmd::OnEnter() {
    if (context && CommandGrpReference.IsAssigned())
        context->SpawnSubCommandGroup(Identifier, CommandGrpReference, DestroyChilds);
    Finished();
}

}  // namespace velmora::statemachine
