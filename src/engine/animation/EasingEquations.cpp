/*
 * Maps a stored curve number to its easing function through a table, and instantiates the
 * equations for both precisions.
 */
#include "engine/animation/EasingEquations.h"

#include <iterator>

namespace engine {

template <class Real>
auto EasingEquationsOf<Real>::Of(SplineEasing easing) -> Equation {
    // In the order of the enumeration.
    static constexpr Equation equations[] = {
        Linear,         QuadEaseOut,    QuadEaseIn,     QuadEaseOutIn,    QuadEaseInOut,   ExpoEaseOut,
        ExpoEaseIn,     ExpoEaseOutIn,  ExpoEaseInOut,  CircEaseOut,      CircEaseIn,      CircEaseOutIn,
        CircEaseInOut,  BounceEaseIn,   BounceEaseOut,  BounceEaseInOut,  BounceEaseOutIn, BackEaseIn,
        BackEaseOut,    BackEaseInOut,  BackEaseOutIn,  SineEaseIn,       SineEaseOut,     SineEaseInOut,
        SineEaseOutIn,  CubicEaseIn,    CubicEaseOut,   CubicEaseInOut,   CubicEaseOutIn,  QuartEaseIn,
        QuartEaseOut,   QuartEaseInOut, QuartEaseOutIn, QuintEaseIn,      QuintEaseOut,    QuintEaseInOut,
        QuintEaseOutIn, ElasticEaseIn,  ElasticEaseOut, ElasticEaseInOut, ElasticEaseOutIn};
    // Catches a curve missing at the end of the table, but not two in the wrong order.
    static_assert(std::size(equations) == static_cast<size_t>(SplineEasing::ElasticOutIn) + 1);
    const auto index = static_cast<uint32_t>(easing);
    // As an unsigned number, a negative value becomes huge, so one comparison covers both ends of
    // the range.
    return index < std::size(equations) ? equations[index] : Linear;
}

// Of is defined in this file alone, so other files can link it only for the types named here.
template class EasingEquationsOf<float>;
template class EasingEquationsOf<double>;

}  // namespace engine
