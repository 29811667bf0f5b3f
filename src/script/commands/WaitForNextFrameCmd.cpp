/*
 * Registers a command that finishes at its first update, not on entry.
 */
#include "script/commands/WaitForNextFrameCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WaitForNextFrameCmd);

}  // namespace velmora::statemachine
