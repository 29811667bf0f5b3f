#pragma once

// The curved paths of enemies and homing missiles: a cardinal spline through their points. One segment runs
// from start to end and bends toward the points before and after it; the tension tau says how much.

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/vec3.hpp>
#include <optional>
#include <span>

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

/// The place after that much of the way through all points, measured along samples `step` apart; none behind
/// the end. For whoever asks once. A walker that goes on from where it is keeps its samples.
inline std::optional<glm::vec3> PointAt(std::span<const glm::vec3> points, float distance, float step,
                                        float tau) {
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const glm::vec3 &start = points[i], &end = points[i + 1];
        const glm::vec3& previous = points[i > 0 ? i - 1 : 0];
        const glm::vec3& next = points[std::min(i + 2, points.size() - 1)];
        const float samples = std::ceil(glm::distance(start, end) / step);
        glm::vec3 from = start;
        for (float sample = 1; sample <= samples; ++sample) {
            const glm::vec3 to = Calc(previous, start, end, next, sample / samples, tau);
            const float length = glm::distance(from, to);
            if (distance < length) return glm::mix(from, to, distance / length);
            distance -= length;
            from = to;
        }
    }
    return std::nullopt;
}

}  // namespace velmora::util::CatmullRom
