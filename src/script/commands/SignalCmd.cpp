/*
 * Sets or clears a named signal in the TutorialManager and ends at once, without waiting for a
 * reaction.
 */
#include "script/commands/SignalCmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SignalCmd);

void SignalCmd::OnEnter() {
    if (ActionType == SignalCmdType::Set) TutorialManager::Instance().SetSignal(Signal);
    if (ActionType == SignalCmdType::Clear) TutorialManager::Instance().ClearSignal(Signal);
    Finished();
}

}  // namespace velmora::statemachine
