#pragma once

// Values that change along a way: a particle's colour over its life, a beam's width over its length. They are
// authored as a plain list and stand at even distances: ["#ffffff", "#ff8020", "#ff802000"].

#include <algorithm>
#include <cstddef>
#include <vector>

namespace engine {

/// The value at a part of the way from 0 to 1; the fallback when the list is empty.
template <class T>
T At(const std::vector<T>& ramp, float part, T fallback) {
    if (ramp.empty()) return fallback;
    const float place = std::clamp(part, 0.0f, 1.0f) * static_cast<float>(ramp.size() - 1);
    const size_t before = std::min(static_cast<size_t>(place), ramp.size() - 1);
    const size_t after = std::min(before + 1, ramp.size() - 1);
    return ramp[before] + (ramp[after] - ramp[before]) * (place - static_cast<float>(before));
}

}  // namespace engine
