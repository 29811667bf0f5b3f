/*
 * Registers a command that finishes as soon as it is entered.
 */
#include "script/commands/WalletCmd.h"

namespace velmora::statemachine {

REGISTER_COMMAND(WalletCmd);

}  // namespace velmora::statemachine
