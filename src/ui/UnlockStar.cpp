/*
 * Registers the star component, whose methods are all defined in its header.
 */
#include "ui/UnlockStar.h"

namespace velmora {
REGISTER_COMPONENT(UnlockStar);
}
