#pragma once

// The easing equations under the game's own names. Animation clips use the same ones.

#include "core/easing/SplineEasing.h"
#include "engine/animation/EasingEquations.h"

namespace velmora::util {

using engine::EasingDoubleEquationDelegate;
using engine::EasingDoubleEquations;
using engine::EasingEquationDelegate;
using engine::EasingEquations;
using engine::EasingEquationsOf;

}  // namespace velmora::util
