#pragma once

// Which research improves a value of the game.

#include "core/BoostTypes.h"
#include "core/TechtreeTypes.h"

namespace velmora::TechtreeQueryUtil {

/// `None` when no research does.
TechTreeModifierType Resolve(BoostQueryType query);

}  // namespace velmora::TechtreeQueryUtil
