#pragma once

// The large picture a scene is drawn on before anybody sees it. It holds light brighter than a screen can
// show; when it is finished, the brightest parts glow over their edges, and the rest fits the screen's range.

#include <array>
#include <glm/vec4.hpp>
#include <memory>
#include <vector>

#include "engine/graphics/Gpu.h"

namespace engine {

/// What a scene's things are drawn on: each pixel several times, for smooth edges. This takes most of the
/// room that a scene needs on the graphics card.
class SceneSamples {
public:
    /// Ready for pictures of up to this size.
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
    void SpreadGlow();

    int width;
    int height;
    Layer smooth;  // without jagged edges
    std::array<Layer, kGlowSteps> glow;
};

/// One scene after the other, in whatever sizes are in use.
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
