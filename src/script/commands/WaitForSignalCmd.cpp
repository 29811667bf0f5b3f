/*
 * Checks the signal on entry and again at each update, finishing once it is set.
 */
#include "script/commands/WaitForSignalCmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitForSignalCmd);

void WaitForSignalCmd::OnUpdate(float) {
    if (TutorialManager::Instance().CheckSignal(Signal)) Finished();
}

}  // namespace velmora::statemachine
