/*
 * Has the TutorialManager show the control ButtonId, then ends at once.
 */
#include "script/commands/ActivateUICmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(ActivateUICmd);

void ActivateUICmd::OnEnter() {
    TutorialManager::Instance().ActivateUI(ButtonId);
    Finished();
}

}  // namespace velmora::statemachine
