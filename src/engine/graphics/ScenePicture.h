#pragma once

// The high dynamic range picture that a scene is drawn into first: it holds light brighter than a screen can
// show. When it is finished, the brightest parts glow over their edges (bloom), and tone mapping fits the
// rest into the screen's range.

#include <array>
#include <glm/vec4.hpp>
#include <memory>
#include <vector>

#include "engine/graphics/Gpu.h"

namespace engine {

/// The multisampled frame buffer that a scene is drawn into, for smooth edges. It takes most of the memory
/// that a scene needs on the graphics card.
class SceneSamples {
public:
    /// Allocates the frame buffer for pictures of up to this size.
    void Fit(int width, int height);
    uint32_t Target() const { return target.Get(); }

private:
    int width = 0;
    int height = 0;
    GpuFramebuffer target;
    GpuRenderbuffer color;
    GpuRenderbuffer depth;
};

class ScenePicture {
public:
    /// Where the finished picture goes.
    struct Place {
        uint32_t frameBuffer = 0;
        int width = 0;
        int height = 0;
        bool topDown = false;  // for textures, whose first row is the upper one
    };

    ScenePicture(int width, int height) : width(width), height(height) {}
    int Width() const { return width; }
    int Height() const { return height; }

    void Finish(const SceneSamples& samples, const Place& place);

    uint64_t lastUse = 0;

private:
    static constexpr int kGlowSteps = 5;
    struct Layer {
        GpuTexture texture;
        GpuFramebuffer target;
        int width = 0;
        int height = 0;
        void Make(int width, int height);
    };

    void Make();
    void DrawBloom();

    int width;
    int height;
    Layer smooth;  // the scene, resolved to one sample per pixel
    std::array<Layer, kGlowSteps> glow;
};

/// Draws one scene after the other, and keeps a ScenePicture for each size in use.
class ScenePictures {
public:
    void Begin(int width, int height, const glm::vec4& clearColor);
    void Finish(const ScenePicture::Place& place);

private:
    ScenePicture& Find(int width, int height);
    void ForgetUnused();

    std::vector<std::unique_ptr<ScenePicture>> pictures;
    SceneSamples samples;  // shared: only one scene is drawn at a time
    uint64_t uses = 0;
};

}  // namespace engine
