/*
 * Hands the tutorial manager a callback on entry; its call ends the command, so nothing is polled.
 */
#include "script/commands/WaitForButtonCmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitForButtonCmd);

void WaitForButtonCmd::OnEnter() {
    TutorialManager::Instance().WaitForTutorialButton(
        ButtonId, engine::Callback<>::Of<&WaitForButtonCmd::OnTapped>(this));
}

}  // namespace velmora::statemachine
