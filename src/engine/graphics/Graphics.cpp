/*
 * Runs the two graphics steps of a frame: one passes the frame time to the visible things, the
 * other renders the scene once per camera. The lights are gathered once and shared by all cameras.
 * For each camera the renderer goes through Begin(), the visible things' Draw() and Finish(), in
 * this order.
 */
#include "engine/graphics/Graphics.h"

#include <epoxy/gl.h>

#include <utility>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Visible.h"

namespace engine {

void Graphics::Animate() {
    const float seconds = World::Current().FrameTime();
    for (Visible* visible : Visible::All()) visible->Advance(seconds);
}

void Graphics::Draw() {
    if (!GpuContext::IsThere()) return;
    lights.clear();
    for (const Light* light : Light::All()) lights.push_back(light->Shine());

    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // Reading the flag also resets it, so it has to be set anew each frame. Cameras that draw into
    // a texture ignore it.
    const bool isCovered = std::exchange(isWindowCovered, false);
    for (const Camera* camera : Camera::All()) {
        if (isCovered && !camera->Target()) continue;
        if (camera->Target() && !camera->Target()->Target()) continue;  // its texture can't be created
        const SceneView view = camera->View();
        renderer.Begin(view, SceneSurroundings::Current(), lights);
        for (Visible* visible : Visible::All())
            if (camera->Sees(visible->Owner().Layer())) visible->Draw(renderer, view);
        const glm::ivec2 size = camera->PictureSize();
        if (const auto& texture = camera->Target())
            renderer.Finish({texture->Target(), size.x, size.y, true});
        else
            renderer.Finish({0, size.x, size.y, false});
    }
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
