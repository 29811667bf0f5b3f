/*
 * Registers AlphaGroup as a component; its behaviour is all inline.
 */
#include "engine/ui/AlphaGroup.h"

namespace engine {
REGISTER_COMPONENT(AlphaGroup);
}
