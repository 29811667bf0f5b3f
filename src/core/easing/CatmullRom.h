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

/// Four places on a segment, each coordinate in one register: the same numbers as those of Calc, to the last
/// bit, as quickly as one of them.
struct FourPlaces {
    using Four = float __attribute__((vector_size(16)));
    Four x, y, z;

    FourPlaces(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end, const glm::vec3& next,
               Four percentComplete, float tau) {
        const Four u = percentComplete, u2 = u * u, u3 = u2 * u;
        const Four a = tau * (-u + 2.0f * u2 - u3), b = 1.0f + (tau - 3) * u2 + (2 - tau) * u3,
                   c = tau * u + (3 - 2 * tau) * u2 + (tau - 2) * u3, d = tau * (u3 - u2);
        x = previous.x * a + start.x * b + end.x * c + next.x * d;
        y = previous.y * a + start.y * b + end.y * c + next.y * d;
        z = previous.z * a + start.z * b + end.z * c + next.z * d;
    }
    /// How far each is from the one before it.
    Four Lengths(const glm::vec3& from) const {
        const auto steps = [](Four to, float from) { return to - Four{from, to[0], to[1], to[2]}; };
        const Four dx = steps(x, from.x), dy = steps(y, from.y), dz = steps(z, from.z);
        Four lengths = dx * dx + dy * dy + dz * dz;
        for (int i = 0; i < 4; ++i) lengths[i] = std::sqrt(lengths[i]);
        return lengths;
    }
};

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
        for (float first = 1; first <= samples; first += 4) {
            const FourPlaces places(previous, start, end, next,
                                    (first + FourPlaces::Four{0, 1, 2, 3}) / samples, tau);
            const FourPlaces::Four lengths = places.Lengths(from);
            for (int k = 0; k < 4 && first + static_cast<float>(k) <= samples; ++k) {
                const glm::vec3 to(places.x[k], places.y[k], places.z[k]);
                const float length = lengths[k];
                if (distance < length) return glm::mix(from, to, distance / length);
                distance -= length;
                from = to;
            }
        }
    }
    return std::nullopt;
}

}  // namespace velmora::util::CatmullRom
