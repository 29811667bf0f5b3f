/*
 * Asks the run to start a parallel group and ends without waiting for it.
 */
#include "script/commands/SpawnSubCommandGroupCmd.h"

#include "core/config/ContentCheck.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SpawnSubCommandGroupCmd);

void SpawnSubCommandGroupCmd::OnEnter() {
    if (CommandGrpReference.IsAssigned())
        context->SpawnSubCommandGroup(Identifier, CommandGrpReference, DestroyChilds);
    Finished();
}

std::string SpawnSubCommandGroupCmd::FindFault(const StateCmdList&) const {
    const std::string& path = CommandGrpReference.Path();
    // An empty path is no fault, since OnEnter then starts nothing; another path has to name a
    // CommandGroup.
    if (path.empty() || IsOfClass(path, "CommandGroup")) return {};
    return "\"" + path + "\" is no group";
}

}  // namespace velmora::statemachine
