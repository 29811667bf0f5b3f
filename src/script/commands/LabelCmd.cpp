/*
 * Registers the label command, which ends as soon as it is entered.
 */
#include "script/commands/LabelCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(LabelCmd);

}  // namespace velmora::statemachine
