/*
 * Registers the component; its methods are defined inline in the header.
 */
#include "combat/enemies/BossGroupInfo.h"

namespace velmora {

REGISTER_COMPONENT(BossGroupInfo);

}  // namespace velmora
