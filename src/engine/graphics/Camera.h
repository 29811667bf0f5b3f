#pragma once

// A camera looks along its object's forward direction. It shows what it sees in the window, or in a texture
// that the interface shows. Without a window it still knows where things are on the screen.

#include <memory>
#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/graphics/SceneRenderer.h"
#include "engine/graphics/Texture.h"

namespace engine {

/// The window's size in pixels; without a window, that of a typical phone.
struct Screen {
    static glm::ivec2 Size();
    static void SetSize(glm::ivec2 pixels);
};

class Camera : public Component {
public:
    struct Ray {
        vec3 origin;
        vec3 direction;
        /// Where it meets the level ground; none when it never does.
        std::optional<vec3> MeetGround() const;
    };

    void Fields(auto& f) { f(FIELDS(FieldOfView, Near, Far, Background, Order, Layers, HiddenLayers)); }

    float FieldOfView = 60;  // degrees from the lower to the upper edge
    float Near = 0.3f;
    float Far = 1000;
    vec4 Background{0.035f, 0.03f, 0.14f, 1};  // transparent for a texture that shows what is behind it
    int Order = 0;                             // cameras with a higher order draw over the others
    std::vector<std::string> Layers;           // that the camera sees; all when none is named
    std::vector<std::string> HiddenLayers;

    /// Draws into this texture instead of the window.
    void SetTarget(std::shared_ptr<RenderTexture> texture) { target = std::move(texture); }
    const std::shared_ptr<RenderTexture>& Target() const { return target; }

    /// The camera whose picture fills the window: of the active ones the first in order. None without any.
    static Camera* Main();

    /// A position in the camera's picture, from (0, 0) at the lower left to (1, 1); z is the distance along
    /// the camera's view. What lies behind the camera is far outside.
    vec3 WorldToViewport(const vec3& place) const;
    /// The same in pixels.
    vec3 WorldToScreen(const vec3& place) const;
    vec3 ScreenToViewport(const vec3& pixel) const;
    Ray ViewportRay(vec2 viewport) const;
    Ray ScreenRay(vec2 pixel) const;

    bool Sees(int layer) const { return layerMask >> layer & 1; }
    SceneView View() const;
    glm::ivec2 PictureSize() const;

    void OnCreate() override;
    void OnActivate() override;
    void OnDeactivate() override;

    /// All active ones, in the order in which they draw.
    static const std::vector<Camera*>& All() { return all; }

private:
    static inline std::vector<Camera*> all;
    std::shared_ptr<RenderTexture> target;
    uint32_t layerMask = ~0u;
};

}  // namespace engine
