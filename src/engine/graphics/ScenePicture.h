#pragma once

// The large picture a scene is drawn on before anybody sees it. It holds light brighter than a screen can
// show; when it is finished, the brightest parts glow over their edges, and the rest fits the screen's range.

#include <array>
#include <glm/vec4.hpp>
#include <memory>
#include <vector>

#include "engine/graphics/Gpu.h"

namespace engine {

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
    bool IsMade() const { return target.IsMade(); }

    void Begin(const glm::vec4& clearColor);
    void Finish(const Place& place);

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
    GpuFramebuffer target;
    GpuRenderbuffer color;
    GpuRenderbuffer depth;
    Layer smooth;  // without jagged edges
    std::array<Layer, kGlowSteps> glow;
};

/// Pictures of the sizes in use.
class ScenePictures {
public:
    ScenePicture& Get(int width, int height);

private:
    std::vector<std::unique_ptr<ScenePicture>> pictures;  // the one used last comes last
};

}  // namespace engine
