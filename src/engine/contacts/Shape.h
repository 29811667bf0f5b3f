#pragma once

// The place and shape of a collider: a core, which is a point, a line or a box, with a round skin around it.
// So the same algorithm measures between balls, capsules and boxes.

#include <glm/vec3.hpp>

#include <array>
#include <optional>

namespace engine {

struct Shape {
    glm::vec3 center{0};
    /// From the centre to the sides of the core, at right angles. All zero for a ball.
    std::array<glm::vec3, 3> arms{};
    float radius = 0;
    /// From the centre to the farthest point.
    float reach = 0;

    bool IsBall() const { return reach == radius; }
};

/// How far a shape goes until it touches another one: 0 when they touch already, none when they don't meet
/// on this way. The direction has length 1; it may be zero when the distance is.
std::optional<float> SweepDistance(const Shape& moving, const glm::vec3& direction, float distance,
                                   const Shape& still);

}  // namespace engine
