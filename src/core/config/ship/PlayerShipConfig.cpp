/*
 * Registers PlayerShipConfig as a record type; its fields and id are defined inline in the header.
 */
#include "core/config/ship/PlayerShipConfig.h"

namespace velmora {

REGISTER_RECORD(PlayerShipConfig);

}  // namespace velmora
