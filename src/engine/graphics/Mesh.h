#pragma once

// The shape of a thing, from a text model. Each face is painted with a named colour ("usemtl hull"), which
// the model's own .mtl file knows, and which a material may paint over: one ship, many liveries.

#include <cmath>
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/graphics/Gpu.h"
#include "engine/graphics/PaintSet.h"

namespace engine {

struct Bounds {
    glm::vec3 low{INFINITY};
    glm::vec3 high{-INFINITY};

    void Add(glm::vec3 point) { low = glm::min(low, point), high = glm::max(high, point); }
    glm::vec3 Center() const { return (low + high) * 0.5f; }
    glm::vec3 Size() const { return high - low; }
};

class Mesh : public Asset {
public:
    static constexpr size_t kMostPaints = 16;

    struct Vertex {
        glm::vec3 position{0};
        glm::vec3 normal{0};
        glm::vec2 onTexture{0};  // from the lower left corner
        uint32_t color = 0xffffffff;
        uint32_t paint = 0;
        uint32_t outward = 0;  // mean normal at this point, for the outline: 3 times 10 bits
    };

    std::vector<Vertex> vertices;
    std::vector<uint32_t> triangles;
    std::vector<std::string> paintNames;
    std::shared_ptr<PaintSet> paints;  // unless the material brings others
    Bounds bounds;

    /// Binds the model's vertex array, and uploads the model before its first use.
    void Bind();
    /// Sets the vertex attributes for the bound buffer.
    static void DescribeVertices();

private:
    GpuVertexArray layout;
    GpuBuffer vertexBuffer;
    GpuBuffer triangleBuffer;
};

template <>
struct AssetTraits<Mesh> {
    static const AssetClass& Class();
};

}  // namespace engine
