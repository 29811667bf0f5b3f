/*
 * Hands a script's group to the level and finishes at once, whether or not the group was started,
 * so the script doesn't wait for the fight.
 */
#include "level/commands/TriggerGroupCmd.h"

#include "level/LevelContext.h"
#include "script/CommandGroup.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TriggerGroupCmd);

void TriggerGroupCmd::OnEnter() {
    using enum CommandGroup::CommandGroupType;
    // Null for an unset Group or a template without a CommandGroup; nothing is triggered then.
    const auto* group = Group ? Group->Get<CommandGroup>() : nullptr;
    LevelContext* level = LevelContext::Instance();
    // Chests have a CommandGroupHandler of their own.
    if (level && group && group->Type != GoldChest && group->Type != SilverChest) level->TriggerGroup(Group);
    Finished();
}

}  // namespace velmora::statemachine
