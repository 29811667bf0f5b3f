/*
 * Saves a tutorial key, either as BoolVal or as the current UTC time; for a Timestamp, BoolVal has
 * no effect.
 */
#include "script/commands/SetTutorialCmd.h"

#include "engine/Platform.h"
#include "rules/TutorialManager.h"

namespace velmora::statemachine {

REGISTER_COMMAND(SetTutorialCmd);

void SetTutorialCmd::Apply() {
    if (DataAction != TutorialDataAction::Set) return;
    if (DataType == TutorialDataType::Bool) TutorialManager::Instance().SetTutorialKey(Key, BoolVal);
    if (DataType == TutorialDataType::Timestamp)
        TutorialManager::Instance().SetTutorialKey(Key, engine::TheClock().UtcNow());
}

}  // namespace velmora::statemachine
