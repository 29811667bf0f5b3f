#include "script/commands/HighlightUICmd.h"

#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(HighlightUICmd);

void HighlightUICmd::OnEnter() {
    Apply();
    Finished();
}

void HighlightUICmd::Apply() const {
    TutorialManager::Instance().HighlightTutorialUI(ButtonName, Highlight, DisableOnClick);
}

}  // namespace velmora::statemachine
