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

/// The weight of each point at position u on the segment, from 0 at its start to 1 at its end. Number is a
/// float or a SIMD vector of floats.
template <class Number>
struct Weights {
    Number previous, start, end, next;

    Weights(Number u, float tau) {
        const Number u2 = u * u, u3 = u2 * u;
        previous = tau * (-u + 2.0f * u2 - u3);
        start = 1.0f + (tau - 3) * u2 + (2 - tau) * u3;
        end = tau * u + (3 - 2 * tau) * u2 + (tau - 2) * u3;
        next = tau * (u3 - u2);
    }
};

/// The point at that position, from 0 to 1.
inline glm::vec3 Calc(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end,
                      const glm::vec3& next, float percentComplete, float tau) {
    const Weights weight(percentComplete, tau);
    return previous * weight.previous + start * weight.start + end * weight.end + next * weight.next;
}

/// The direction of travel at that position: the derivative of Calc by percentComplete.
inline glm::vec3 CalcDerivative(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end,
                                const glm::vec3& next, float percentComplete, float tau) {
    const float u = percentComplete, u2 = u * u;
    return previous * (tau * (-1 + 4 * u - 3 * u2)) + start * (2 * (tau - 3) * u + 3 * (2 - tau) * u2) +
           end * (tau + 2 * (3 - 2 * tau) * u + 3 * (tau - 2) * u2) + next * (tau * (3 * u2 - 2 * u));
}

/// Four points on a segment, calculated together with SIMD in the time of one. Each result equals that of
/// Calc to the last bit.
struct FourPlaces {
    using Four = float __attribute__((vector_size(16)));
    Four x, y, z;

    FourPlaces(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end, const glm::vec3& next,
               Four percentComplete, float tau) {
        const Weights weight(percentComplete, tau);
        const auto place = [&](float p, float s, float e, float n) {
            return p * weight.previous + s * weight.start + e * weight.end + n * weight.next;
        };
        x = place(previous.x, start.x, end.x, next.x);
        y = place(previous.y, start.y, end.y, next.y);
        z = place(previous.z, start.z, end.z, next.z);
    }
    /// The distance of each point from the one before it; `from` is the one before the first.
    Four Lengths(const glm::vec3& from) const {
        const auto steps = [](Four to, float from) { return to - Four{from, to[0], to[1], to[2]}; };
        const Four dx = steps(x, from.x), dy = steps(y, from.y), dz = steps(z, from.z);
        Four lengths = dx * dx + dy * dy + dz * dz;
        for (int i = 0; i < 4; ++i) lengths[i] = std::sqrt(lengths[i]);
        return lengths;
    }
};

/// How many pieces of about that length a segment is measured in.
inline float CountPieces(const glm::vec3& start, const glm::vec3& end, float length) {
    constexpr float most = 10000;  // a limit for points that are far apart
    return std::min(most, std::ceil(glm::distance(start, end) / length));
}

/// Calls visit(from, to, length, percentComplete) for each piece of the segment, until it returns false.
template <class Visit>
bool Measure(const glm::vec3& previous, const glm::vec3& start, const glm::vec3& end, const glm::vec3& next,
             float pieceLength, float tau, Visit visit) {
    const float pieces = CountPieces(start, end, pieceLength);
    glm::vec3 from = start;
    for (float first = 1; first <= pieces; first += 4) {
        const FourPlaces::Four percentComplete = (first + FourPlaces::Four{0, 1, 2, 3}) / pieces;
        const FourPlaces places(previous, start, end, next, percentComplete, tau);
        const FourPlaces::Four lengths = places.Lengths(from);
        for (int k = 0; k < 4 && first + static_cast<float>(k) <= pieces; ++k) {
            const glm::vec3 to(places.x[k], places.y[k], places.z[k]);
            if (!visit(from, to, float{lengths[k]}, float{percentComplete[k]})) return false;
            from = to;
        }
    }
    return true;
}

/// The point at that distance along the curve through all points, measured in pieces of about `pieceLength`;
/// none beyond the end. Each call measures from the start; LazySplineIterator keeps its measurements, and
/// suits objects that move along a curve.
inline std::optional<glm::vec3> PointAt(std::span<const glm::vec3> points, float distance, float pieceLength,
                                        float tau) {
    std::optional<glm::vec3> place;
    const auto isBehind = [&](const glm::vec3& from, const glm::vec3& to, float length, float) {
        if (distance < length) place = glm::mix(from, to, distance / length);
        distance -= length;
        return !place;
    };
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        const glm::vec3 &start = points[i], &end = points[i + 1];
        const glm::vec3& previous = points[i > 0 ? i - 1 : 0];
        const glm::vec3& next = points[std::min(i + 2, points.size() - 1)];
        if (!Measure(previous, start, end, next, pieceLength, tau, isBehind)) break;
    }
    return place;
}

}  // namespace velmora::util::CatmullRom
