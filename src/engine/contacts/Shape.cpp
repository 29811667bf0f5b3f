#include "engine/contacts/Shape.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace engine {

namespace {

using glm::dvec3;
using glm::vec3;

constexpr double kTouching = 1e-5;  // closer than this is a touch
constexpr int kMostSteps = 64;

/// The simplex of the algorithm below: up to four points, reduced to those nearest to the origin.
struct Corners {
    std::array<dvec3, 4> points;
    int count = 0;
};

dvec3 NearestOnLine(Corners& corners) {
    const dvec3 a = corners.points[0], side = corners.points[1] - a;
    const double length = glm::dot(side, side);
    const double part = length > 0 ? -glm::dot(a, side) / length : 0;
    if (part > 0 && part < 1) return a + side * part;
    corners = {{part > 0 ? corners.points[1] : a}, 1};
    return corners.points[0];
}

dvec3 NearestOnTriangle(Corners& corners) {
    const auto [a, b, c, unused] = corners.points;
    const dvec3 normal = glm::cross(b - a, c - a);
    const auto isInside = [&](const dvec3& from, const dvec3& to) {
        return glm::dot(glm::cross(to - from, -from), normal) > 0;
    };
    if (isInside(a, b) && isInside(b, c) && isInside(c, a))
        return normal * (glm::dot(a, normal) / glm::dot(normal, normal));
    dvec3 best(INFINITY);
    for (const auto& [from, to] : {std::pair(a, b), std::pair(b, c), std::pair(c, a)}) {
        Corners line{{from, to}, 2};
        const dvec3 nearest = NearestOnLine(line);
        if (glm::dot(nearest, nearest) < glm::dot(best, best)) best = nearest, corners = line;
    }
    return best;
}

dvec3 NearestInTetrahedron(Corners& corners) {
    const std::array<dvec3, 4> p = corners.points;
    dvec3 best(INFINITY);
    for (int out = 0; out < 4; ++out) {
        const dvec3 a = p[(out + 1) % 4], b = p[(out + 2) % 4], c = p[(out + 3) % 4];
        const dvec3 normal = glm::cross(b - a, c - a);
        if (glm::dot(normal, -a) * glm::dot(normal, p[out] - a) > 0) continue;  // origin is behind this face
        Corners triangle{{a, b, c}, 3};
        const dvec3 nearest = NearestOnTriangle(triangle);
        if (glm::dot(nearest, nearest) < glm::dot(best, best)) best = nearest, corners = triangle;
    }
    return std::isinf(best.x) ? dvec3(0) : best;
}

/// The vector from the second core to the first one, between their nearest points. `place` is the first
/// centre, relative to the second. Uses the GJK algorithm (Gilbert, Johnson, Keerthi) on their Minkowski sum.
dvec3 GapBetween(const dvec3& place, const Shape& first, const Shape& second) {
    const auto farthest = [&](const dvec3& direction) {
        dvec3 point = place;
        for (const Shape* shape : {&first, &second})
            for (const vec3& arm : shape->arms)
                point += glm::dot(direction, dvec3(arm)) > 0 ? dvec3(arm) : -dvec3(arm);
        return point;
    };
    Corners corners;
    dvec3 gap = place;
    for (int i = 0; i < kMostSteps; ++i) {
        const double size = glm::dot(gap, gap);
        const dvec3 next = farthest(-gap);
        if (size - glm::dot(gap, next) <= 1e-10 * size) break;
        corners.points[corners.count++] = next;
        const dvec3 nearer = corners.count == 1   ? next
                             : corners.count == 2 ? NearestOnLine(corners)
                             : corners.count == 3 ? NearestOnTriangle(corners)
                                                  : NearestInTetrahedron(corners);
        if (corners.count == 4 || nearer == dvec3(0)) return dvec3(0);
        if (i > 0 && glm::dot(nearer, nearer) >= size) break;
        gap = nearer;
    }
    return gap;
}

/// The same when one core is a point: what is left of `place` beyond the arms of the other core.
dvec3 GapToPoint(const dvec3& place, const Shape& shape) {
    dvec3 gap = place;
    for (const dvec3 arm : shape.arms) {
        const double length = glm::dot(arm, arm);
        if (length > 0) gap -= arm * std::clamp(glm::dot(place, arm) / length, -1.0, 1.0);
    }
    return gap;
}

}  // namespace

std::optional<float> SweepDistance(const Shape& moving, const vec3& direction, float distance,
                                   const Shape& still) {
    // The shapes can only touch where their bounding spheres do. With long ways this needs double precision.
    const dvec3 way(direction), toStill = dvec3(still.center) - dvec3(moving.center);
    const double alongside = glm::dot(toStill, way);
    const dvec3 aside = toStill - way * alongside;
    const double reach = static_cast<double>(moving.reach) + still.reach;
    const double half = reach * reach - glm::dot(aside, aside);
    if (half < 0) return std::nullopt;
    const double enter = std::max(alongside - std::sqrt(half), 0.0);
    const double leave = std::min(alongside + std::sqrt(half), static_cast<double>(distance));
    if (enter > leave) return std::nullopt;
    if (moving.IsBall() && still.IsBall()) return static_cast<float>(enter);

    // Each step is the gap divided by how fast it closes, so it never goes too far.
    const double skin = static_cast<double>(moving.radius) + still.radius;
    double gone = enter;
    for (int i = 0; i < kMostSteps; ++i) {
        const dvec3 place = way * gone - toStill;
        const dvec3 gap = still.IsBall()    ? GapToPoint(place, moving)
                          : moving.IsBall() ? GapToPoint(place, still)
                                            : GapBetween(place, moving, still);
        const double size = glm::length(gap), room = size - skin;
        if (room <= kTouching) break;
        const double closing = -glm::dot(gap, way) / size;
        if (closing <= 0) return std::nullopt;
        gone += room / closing;
        if (gone > leave) return std::nullopt;
    }
    return static_cast<float>(gone);
}

}  // namespace engine
