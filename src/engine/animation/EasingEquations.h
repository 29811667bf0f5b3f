#pragma once

// Robert Penner's easing equations. Each takes the elapsed time t, the start value b, the change c and the
// duration d, and gives the value at that time. An In curve starts gently and an Out curve ends gently;
// InOut does both, and OutIn is gentle in the middle.

#include <cmath>
#include <iterator>
#include <numbers>

#include "engine/animation/SplineEasing.h"

namespace engine {

namespace shapes {

// The In form of a curve: its progress after the part x of the time. The three other forms follow from it.
template <class Real>
using Shape = Real (*)(Real x);

// Single precision, also where the curve itself is computed in double precision.
inline constexpr float kOvershoot = 1.70158f, kFurtherOvershoot = kOvershoot * 1.525f;

template <class Real>
Real PullBack(Real x, float overshoot) {
    return x * x * ((overshoot + 1) * x - overshoot);
}

template <class Real>
Real Swing(Real x, Real period) {
    const Real phase = period / 4;
    return -std::exp2(10 * (x - 1)) * std::sin((x - 1 - phase) * (2 * std::numbers::pi_v<Real> / period));
}

template <class Real, int Power>
Real Powered(Real x) {
    Real result = x;
    for (int i = 1; i < Power; ++i) result *= x;
    return result;
}

template <class Real>
Real Sine(Real x) {
    return 1 - std::cos(x * std::numbers::pi_v<Real> / 2);
}

template <class Real>
Real Expo(Real x) {
    return x == 0 ? 0 : std::exp2(10 * (x - 1));
}

template <class Real>
Real Circ(Real x) {
    return 1 - std::sqrt(1 - x * x);
}

/// A ball that falls and bounces three times, run backwards.
template <class Real>
Real Bounce(Real x) {
    struct Arc {
        float until, middle;
        Real lift;
    };
    static constexpr Arc arcs[] = {{1 / 2.75f, 0, 0},
                                   {2 / 2.75f, 1.5f / 2.75f, Real(0.75)},
                                   {2.5f / 2.75f, 2.25f / 2.75f, Real(0.9375)},
                                   {2, 2.625f / 2.75f, Real(0.984375)}};
    const Real fallen = 1 - x;
    const Arc* arc = arcs;
    while (fallen >= arc->until && arc + 1 < std::end(arcs)) ++arc;
    const Real away = fallen - arc->middle;
    return 1 - (Real(7.5625) * away * away + arc->lift);
}

template <class Real>
Real Back(Real x) {
    return PullBack(x, kOvershoot);
}

template <class Real>
Real BackFurther(Real x) {
    return PullBack(x, kFurtherOvershoot);
}

template <class Real>
Real Elastic(Real x) {
    return Swing(x, Real(0.3));
}

template <class Real>
Real ElasticSlower(Real x) {
    return Swing(x, Real(0.45));
}

}  // namespace shapes

template <class Real>
class EasingEquationsOf {
    using Shape = shapes::Shape<Real>;

    // At the end the value is exactly the target, also for curves that would miss it slightly.
    template <Shape In>
    static Real EaseIn(Real t, Real b, Real c, Real d) {
        return t == d ? b + c : b + c * In(t / d);
    }
    template <Shape In>
    static Real EaseOut(Real t, Real b, Real c, Real d) {
        return t == d ? b + c : b + c * (1 - In(1 - t / d));
    }
    template <Shape In>
    static Real EaseInOut(Real t, Real b, Real c, Real d) {
        return t < d / 2 ? EaseIn<In>(2 * t, b, c / 2, d) : EaseOut<In>(2 * t - d, b + c / 2, c / 2, d);
    }
    template <Shape In>
    static Real EaseOutIn(Real t, Real b, Real c, Real d) {
        return t < d / 2 ? EaseOut<In>(2 * t, b, c / 2, d) : EaseIn<In>(2 * t - d, b + c / 2, c / 2, d);
    }

public:
    using Equation = Real (*)(Real t, Real b, Real c, Real d);

    static Real Linear(Real t, Real b, Real c, Real d) { return c * t / d + b; }

    static constexpr Equation QuadEaseIn = EaseIn<shapes::Powered<Real, 2>>;
    static constexpr Equation QuadEaseOut = EaseOut<shapes::Powered<Real, 2>>;
    static constexpr Equation QuadEaseInOut = EaseInOut<shapes::Powered<Real, 2>>;
    static constexpr Equation QuadEaseOutIn = EaseOutIn<shapes::Powered<Real, 2>>;

    static constexpr Equation CubicEaseIn = EaseIn<shapes::Powered<Real, 3>>;
    static constexpr Equation CubicEaseOut = EaseOut<shapes::Powered<Real, 3>>;
    static constexpr Equation CubicEaseInOut = EaseInOut<shapes::Powered<Real, 3>>;
    static constexpr Equation CubicEaseOutIn = EaseOutIn<shapes::Powered<Real, 3>>;

    static constexpr Equation QuartEaseIn = EaseIn<shapes::Powered<Real, 4>>;
    static constexpr Equation QuartEaseOut = EaseOut<shapes::Powered<Real, 4>>;
    static constexpr Equation QuartEaseInOut = EaseInOut<shapes::Powered<Real, 4>>;
    static constexpr Equation QuartEaseOutIn = EaseOutIn<shapes::Powered<Real, 4>>;

    static constexpr Equation QuintEaseIn = EaseIn<shapes::Powered<Real, 5>>;
    static constexpr Equation QuintEaseOut = EaseOut<shapes::Powered<Real, 5>>;
    static constexpr Equation QuintEaseInOut = EaseInOut<shapes::Powered<Real, 5>>;
    static constexpr Equation QuintEaseOutIn = EaseOutIn<shapes::Powered<Real, 5>>;

    static constexpr Equation SineEaseIn = EaseIn<shapes::Sine<Real>>;
    static constexpr Equation SineEaseOut = EaseOut<shapes::Sine<Real>>;
    static constexpr Equation SineEaseInOut = EaseInOut<shapes::Sine<Real>>;
    static constexpr Equation SineEaseOutIn = EaseOutIn<shapes::Sine<Real>>;

    static constexpr Equation ExpoEaseIn = EaseIn<shapes::Expo<Real>>;
    static constexpr Equation ExpoEaseOut = EaseOut<shapes::Expo<Real>>;
    static constexpr Equation ExpoEaseInOut = EaseInOut<shapes::Expo<Real>>;
    static constexpr Equation ExpoEaseOutIn = EaseOutIn<shapes::Expo<Real>>;

    static constexpr Equation CircEaseIn = EaseIn<shapes::Circ<Real>>;
    static constexpr Equation CircEaseOut = EaseOut<shapes::Circ<Real>>;
    static constexpr Equation CircEaseInOut = EaseInOut<shapes::Circ<Real>>;
    static constexpr Equation CircEaseOutIn = EaseOutIn<shapes::Circ<Real>>;

    static constexpr Equation BounceEaseIn = EaseIn<shapes::Bounce<Real>>;
    static constexpr Equation BounceEaseOut = EaseOut<shapes::Bounce<Real>>;
    static constexpr Equation BounceEaseInOut = EaseInOut<shapes::Bounce<Real>>;
    static constexpr Equation BounceEaseOutIn = EaseOutIn<shapes::Bounce<Real>>;

    // Each half of an InOut form covers only half the way. To make up for that, Back overshoots further
    // there, and Elastic swings more slowly.
    static constexpr Equation BackEaseIn = EaseIn<shapes::Back<Real>>;
    static constexpr Equation BackEaseOut = EaseOut<shapes::Back<Real>>;
    static constexpr Equation BackEaseInOut = EaseInOut<shapes::BackFurther<Real>>;
    static constexpr Equation BackEaseOutIn = EaseOutIn<shapes::Back<Real>>;

    static constexpr Equation ElasticEaseIn = EaseIn<shapes::Elastic<Real>>;
    static constexpr Equation ElasticEaseOut = EaseOut<shapes::Elastic<Real>>;
    static constexpr Equation ElasticEaseInOut = EaseInOut<shapes::ElasticSlower<Real>>;
    static constexpr Equation ElasticEaseOutIn = EaseOutIn<shapes::Elastic<Real>>;

    /// The equation of a stored curve number; a straight line for a number that names no curve.
    static Equation Of(SplineEasing easing);
};

using EasingEquations = EasingEquationsOf<float>;
using EasingDoubleEquations = EasingEquationsOf<double>;
using EasingEquationDelegate = EasingEquations::Equation;
using EasingDoubleEquationDelegate = EasingDoubleEquations::Equation;

}  // namespace engine
