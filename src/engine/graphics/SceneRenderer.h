#pragma once

// Draws a scene as one camera sees it: solid things first, then the outlines around them, then transparent
// things from far to near. What is to be drawn is handed in anew for each picture. Things with the same mesh
// and material share a draw call where the picture stays the same: hundreds of shots cost as much as one.

#include <array>
#include <glm/mat4x4.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <span>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/ScenePicture.h"

namespace engine {

enum class FogMode : uint8_t { None = 0, Linear = 1, Exponential = 2, ExponentialSquared = 3 };

/// The ambient light and the fog of a whole scene.
struct Surroundings {
    glm::vec4 ambientSky{0.35f, 0.33f, 0.55f, 1};
    glm::vec4 ambientEquator{0.25f, 0.22f, 0.42f, 1};
    glm::vec4 ambientGround{0.18f, 0.12f, 0.3f, 1};
    float ambientIntensity = 1;

    FogMode fogMode = FogMode::None;
    glm::vec4 fogColor{0, 0, 0, 1};
    float fogDensity = 0.01f;
    float fogStart = 0;
    float fogEnd = 300;
};

struct SceneLight {
    glm::vec3 place;  // position of a point light, or the direction the light comes from
    bool isPoint = false;
    float range = 10;
    glm::vec4 color{1};
    float intensity = 1;
    uint32_t layers = ~0u;  // that the light shines on
};

struct SceneView {
    glm::mat4 toCamera{1};  // from the world; the camera looks along z
    glm::mat4 toScreen{1};  // from the camera's space: the projection
    glm::vec3 eye{0};
    glm::vec4 clearColor{0, 0, 0, 1};
    float seconds = 0;  // the time, for animated shaders
};

class SceneRenderer {
public:
    static constexpr size_t kMostLights = 4;

    void Begin(const SceneView& view, const Surroundings& surroundings, std::span<const SceneLight> lights);
    /// The mesh and the material must live until Finish.
    void Add(Mesh& mesh, const Material& material, const glm::mat4& toWorld, int layer);
    /// Four corners each, already in the world: lines, trails, particles.
    void AddQuads(std::span<const Mesh::Vertex> corners, const Material& material);
    /// Draws everything, then puts the picture into that frame buffer (0 is the window).
    void Finish(const ScenePicture::Place& place);

private:
    struct Thing {
        Mesh* mesh;  // none for quads
        const Material* material;
        glm::mat4 toWorld;
        glm::vec4 lightsOn;
        float distance;
        size_t firstCorner;
        size_t corners;
        size_t batch;
        size_t place;  // its rank, where nothing else decides the order
    };
    /// Things of one shape and material, or quads of one material, which are drawn at once.
    struct Batch {
        Mesh* mesh;
        const Material* material;
        size_t first;  // index into copies or, for quads, into sortedCorners
        size_t count;
    };
    struct Copy {
        glm::mat4 toWorld;
        glm::vec4 lightsOn;
    };

    bool IsInView(const Mesh& mesh, const glm::mat4& toWorld) const;
    void SortThings();
    void MakeBatches();
    void UploadScene();
    void UploadThings();
    void Draw(const Batch& batch);
    void DrawCopies(const Batch& batch);
    void DrawOutline(const Batch& batch);
    void SetPaints(const Shader& shader, const Batch& batch) const;
    void SetMaterial(Shader& shader, const Material& material) const;

    struct SceneBlock {
        glm::mat4 toScreen;
        glm::vec4 eye, ambientSky, ambientEquator, ambientGround, fogColor, fogRange;
        std::array<glm::vec4, kMostLights> lightPlace, lightColor;
    };
    SceneBlock scene;
    SceneView view;
    std::array<uint32_t, kMostLights> lightLayers{};
    std::vector<Thing> things;
    std::vector<Mesh::Vertex> quadCorners;
    // In the order in which they are drawn.
    std::vector<Batch> batches;
    std::vector<Copy> copies;
    std::vector<Mesh::Vertex> sortedCorners;

    ScenePictures pictures;
    GpuBuffer sceneBuffer;
    GpuBuffer copyBuffer;
    GpuBuffer quadBuffer;
    GpuVertexArray quadLayout;
    GpuSampler repeating;  // models' textures repeat beyond their edges
};

/// Converts a colour from sRGB, as it stands in files, to linear light: squaring is close enough.
glm::vec3 ToLinear(const glm::vec4& color);

}  // namespace engine
