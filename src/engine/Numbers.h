#pragma once

// Number conversions that are defined for every value.

#include <cmath>
#include <concepts>
#include <limits>

namespace engine {

/// Cuts toward zero; NaN gives 0, and what doesn't fit gives the nearest number that does.
template <std::integral Int>
constexpr Int ToInteger(double value) {
    if (value != value) return 0;
    // The limits as doubles: the upper one may round up to the first number that no longer fits.
    constexpr double low = static_cast<double>(std::numeric_limits<Int>::min());
    constexpr double high = static_cast<double>(std::numeric_limits<Int>::max());
    if (value <= low) return std::numeric_limits<Int>::min();
    if (value >= high) return std::numeric_limits<Int>::max();
    return static_cast<Int>(value);
}

}  // namespace engine
