#pragma once

// Makes the engine's easing equations, which animation clips use too, known in the game's own namespace.

#include "core/easing/SplineEasing.h"
#include "engine/animation/EasingEquations.h"

namespace velmora::util {

using engine::EasingDoubleEquationDelegate;
using engine::EasingDoubleEquations;
using engine::EasingEquationDelegate;
using engine::EasingEquations;
using engine::EasingEquationsOf;

}  // namespace velmora::util
