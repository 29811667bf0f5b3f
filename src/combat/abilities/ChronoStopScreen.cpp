/*
 * Registers the overlay for the interface phase; its behaviour comes from its base classes.
 */
#include "combat/abilities/ChronoStopScreen.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(ChronoStopScreen, Phase::Interface);

}  // namespace velmora
