#include "script/CommandGroup.h"

namespace velmora::statemachine {

REGISTER_COMPONENT(CommandGroup);

}  // namespace velmora::statemachine
