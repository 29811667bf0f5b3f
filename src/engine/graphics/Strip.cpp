/*
 * Turns a line of points into quads that face the eye, each sharing an edge with the one before.
 */
#include "engine/graphics/Strip.h"

#include <glm/geometric.hpp>
#include <glm/packing.hpp>

namespace engine {

void AddStrip(const std::vector<StripPoint>& points, const glm::vec3& eye,
              std::vector<Mesh::Vertex>& corners) {
    if (points.size() < 2) return;
    Mesh::Vertex left, right;
    glm::vec3 side(0);
    for (size_t i = 0; i < points.size(); ++i) {
        const StripPoint& point = points[i];
        // An inner point takes its direction from both neighbours, so that the band bends evenly;
        // an end has only one.
        const glm::vec3 along =
            points[std::min(i + 1, points.size() - 1)].position - points[i ? i - 1 : 0].position;
        // At right angles to both the line and the view, which shows the band at its full width.
        const glm::vec3 across = glm::cross(along, eye - point.position);
        const float length = glm::length(across);
        if (length > 1e-6f) side = across / length;  // else the line points at the camera: keep the last side

        const Mesh::Vertex lastLeft = left, lastRight = right;
        left.position = point.position - side * (point.width / 2);
        right.position = point.position + side * (point.width / 2);
        left.onTexture = {0, point.onTexture};
        right.onTexture = {1, point.onTexture};
        left.color = right.color = glm::packUnorm4x8(point.color);
        left.normal = right.normal = glm::vec3(0, 1, 0);
        // The corners go around the quad; three points give two quads, eight corners.
        if (i > 0) corners.insert(corners.end(), {lastLeft, lastRight, right, left});
    }
}

}  // namespace engine
