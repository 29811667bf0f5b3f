#pragma once

// The curves along which things fade, move and count up. Animation clips use the same ones.

#include "engine/animation/SplineEasing.h"

namespace velmora::util {

using engine::SplineEasing;

}  // namespace velmora::util
