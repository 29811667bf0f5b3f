/*
 * Passes the control's name, the wanted highlight state and the tap option to the TutorialManager.
 */
#include "script/commands/HighlightUICmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(HighlightUICmd);

void HighlightUICmd::Apply() {
    TutorialManager::Instance().HighlightTutorialUI(ButtonName, Highlight, DisableOnClick);
}

}  // namespace velmora::statemachine
