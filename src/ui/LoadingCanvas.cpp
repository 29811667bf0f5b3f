/*
 * Registers the canvas to run in the interface phase.
 */
#include "ui/LoadingCanvas.h"

#include "core/Phase.h"

namespace velmora {
REGISTER_COMPONENT(LoadingCanvas, Phase::Interface);
}
