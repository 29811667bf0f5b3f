/*
 * Registers the component; its behaviour is defined in the header.
 */
#include "combat/visuals/ShownWhen.h"

namespace velmora {

REGISTER_COMPONENT(ShownWhen);

}  // namespace velmora
