#pragma once

// The curved paths of enemies and homing missiles: a cardinal spline through their points. One segment runs
// from start to end and bends toward the points before and after it; the tension tau says how much.

#include <glm/vec3.hpp>

namespace velmora::util::CatmullRom {

/// The point after that part of the segment, from 0 at its start to 1 at its end.
inline glm::vec3 Calc(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end,
                      const glm::vec3& next, float percentComplete, float tau) {
    const float u = percentComplete, u2 = u * u, u3 = u2 * u;
    return previous * (tau * (-u + 2 * u2 - u3)) + start * (1 + (tau - 3) * u2 + (2 - tau) * u3) +
           end * (tau * u + (3 - 2 * tau) * u2 + (tau - 2) * u3) + next * (tau * (u3 - u2));
}

/// The direction of travel there: the derivative of Calc by percentComplete.
inline glm::vec3 CalcDerivative(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end,
                                const glm::vec3& next, float percentComplete, float tau) {
    const float u = percentComplete, u2 = u * u;
    return previous * (tau * (-1 + 4 * u - 3 * u2)) + start * (2 * (tau - 3) * u + 3 * (2 - tau) * u2) +
           end * (tau + 2 * (3 - 2 * tau) * u + 3 * (tau - 2) * u2) + next * (tau * (3 * u2 - 2 * u));
}

}  // namespace velmora::util::CatmullRom
