/*
 * Registers UnlockStar as a component and does nothing else.
 */
#include "ui/framework/UnlockStar.h"

namespace velmora {
REGISTER_COMPONENT(UnlockStar);
}
