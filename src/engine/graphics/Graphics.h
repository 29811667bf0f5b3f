#pragma once

// The drawing part of each frame: moves particles and trails on, then lets every camera draw what it sees.
// Without a window only the first half happens.

#include "engine/World.h"
#include "engine/graphics/SceneRenderer.h"

namespace engine {

class Graphics : public FrameSystem {
public:
    /// Set for one frame when the interface covers the whole window: cameras don't draw into it then.
    static inline bool isWindowCovered = false;

    void Animate() override;
    void Draw() override;

private:
    SceneRenderer renderer;
    std::vector<SceneLight> lights;  // keeps its memory for the next frame
};

}  // namespace engine
