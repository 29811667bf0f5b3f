/*
 * Changes which buttons react through the shared TutorialManager, whose state outlasts these
 * commands.
 */
#include "script/commands/BlockButtonsCmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(BlockButtonsCmd);
REGISTER_COMMAND(UnblockButtonsCmd);

void BlockButtonsCmd::OnEnter() {
    TutorialManager::Instance().BlockButtons();
    // The exceptions follow the general block; an empty AllowedButtons adds none.
    for (const std::string& id : AllowedButtons) TutorialManager::Instance().AllowBlockedButton(id);
    Finished();
}

void BlockButtonsCmd::OnKill() { TutorialManager::Instance().BlockButtons(); }

void UnblockButtonsCmd::Apply() { TutorialManager::Instance().UnblockButtons(); }

}  // namespace velmora::statemachine
