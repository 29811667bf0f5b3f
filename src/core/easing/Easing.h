#pragma once

// A value that changes from a start to an end over time: a fade, a camera move, a count-up. Its owner
// advances it each frame, by the time of the clock that it needs, and reads the current value.

#include <algorithm>
#include <glm/vec3.hpp>

#include "engine/animation/EasingEquations.h"

namespace velmora::util {

// The curves along which values change. Animation clips use the same ones.
using engine::EasingDoubleEquationDelegate;
using engine::EasingDoubleEquations;
using engine::EasingEquationDelegate;
using engine::EasingEquations;
using engine::EasingEquationsOf;
using engine::SplineEasing;

template <class Real>
class EasingOf {
public:
    using Equation = typename EasingEquationsOf<Real>::Equation;

    EasingOf(Real from, Real to, Real duration, SplineEasing easing)
        : EasingOf(from, to, duration, EasingEquationsOf<Real>::Of(easing)) {}
    /// Without a duration the value is at its target at once.
    EasingOf(Real from, Real to, Real duration, Equation equation)
        : from(from),
          change(to - from),
          duration(duration),
          current(duration == 0 ? to : from),
          easingEquation(equation) {}

    void Increase(Real delta) { SetTime(elapsed + delta); }
    void SetTime(Real time) {
        if (!(duration > 0)) return;
        elapsed = std::min(time, duration);
        current = easingEquation(elapsed, from, change, duration);
    }
    bool EndReached() const { return duration <= elapsed; }
    Real Current() const { return current; }

private:
    Real from;
    Real change;
    Real duration;
    Real elapsed = 0;
    Real current;
    Equation easingEquation;
};

using ValueEasing = EasingOf<float>;
using DoubleEasing = EasingOf<double>;

class Vector3Easing {
public:
    /// The easing is a SplineEasing or an equation.
    Vector3Easing(const glm::vec3& from, const glm::vec3& to, float duration, auto easing)
        : x(from.x, to.x, duration, easing),
          y(from.y, to.y, duration, easing),
          z(from.z, to.z, duration, easing) {}

    void Increase(float delta) {
        x.Increase(delta);
        y.Increase(delta);
        z.Increase(delta);
    }
    bool EndReached() const { return x.EndReached(); }
    glm::vec3 Current() const { return {x.Current(), y.Current(), z.Current()}; }

private:
    ValueEasing x, y, z;
};

}  // namespace velmora::util
