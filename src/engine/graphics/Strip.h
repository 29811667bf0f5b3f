#pragma once

// A band along a line that always turns its flat side to the camera: beams, trails, rings of light.

#include <vector>

#include "engine/graphics/Mesh.h"

namespace engine {

struct StripPoint {
    glm::vec3 position;
    float width;
    glm::vec4 color;
    float onTexture;  // how far along the texture
};

/// Adds the band's corners, ready for SceneRenderer::AddQuads.
void AddStrip(const std::vector<StripPoint>& points, const glm::vec3& eye,
              std::vector<Mesh::Vertex>& corners);

}  // namespace engine
