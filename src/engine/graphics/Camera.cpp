/*
 * Turns a camera's settings and its object's place into view and projection matrices, and uses
 * them to convert world positions to the picture and picture positions to rays. The matrices come
 * from ViewOf, which keeps the last result. Active cameras stand in a shared list sorted by Order,
 * from which Main picks the one for the window.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>
#include <optional>
#include <tuple>

#include "engine/Platform.h"

namespace engine {

REGISTER_COMPONENT(Camera);

namespace {

glm::ivec2 screenSize{1080, 1920};

/// The camera's view, but for its background and the time. Cached until one of its inputs changes, since in a
/// fight every shot asks the same camera in each frame.
const SceneView& ViewOf(const Camera& camera) {
    const vec3 eye = camera.Owner().Position();  // updates the matrix, or MoveCount would miss the next move
    const glm::ivec2 pixels = camera.PictureSize();
    const std::tuple cause(camera.Owner().Id(), camera.Owner().MoveCount(), camera.FieldOfView, camera.Near,
                           camera.Far, pixels.x, pixels.y);
    // There is one slot for all cameras, so asking for another camera overwrites what the returned
    // reference shows. Use it before the next call or copy it, as View does.
    static std::optional<std::decay_t<decltype(cause)>> lastCause;
    static SceneView view;
    if (lastCause == cause) return view;
    lastCause = cause;

    const mat4 turned = glm::mat4_cast(glm::conjugate(camera.Owner().Rotation()));
    const float aspect = static_cast<float>(pixels.x) / static_cast<float>(pixels.y);
    view.eye = eye;
    view.toCamera = turned * glm::mat4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -eye.x, -eye.y, -eye.z, 1);
    view.toScreen = glm::perspectiveLH_NO(glm::radians(camera.FieldOfView), aspect, camera.Near, camera.Far);
    return view;
}

}  // namespace

glm::ivec2 Screen::Size() { return screenSize; }
void Screen::SetSize(glm::ivec2 pixels) { screenSize = glm::max(pixels, 1); }

std::optional<vec3> Camera::Ray::MeetGround() const {
    // The ground is y = 0. From a height of 10 with direction.y at -0.5 it is 20 away; a negative
    // distance lies behind the ray.
    const float distance = -origin.y / direction.y;
    if (direction.y == 0 || distance < 0) return std::nullopt;
    return origin + direction * distance;
}

void Camera::OnCreate() {
    // Hidden layers win over named ones. The mask is worked out only here, so later changes to the
    // lists don't reach Sees.
    layerMask = (Layers.empty() ? ~0u : engine::Layers::Mask(Layers)) & ~engine::Layers::Mask(HiddenLayers);
}

// Among equal orders the camera activated last comes last. The search needs a sorted list, so
// Order mustn't change while the camera is active.
void Camera::OnActivate() { all.insert(std::ranges::upper_bound(all, Order, {}, &Camera::Order), this); }

void Camera::OnDeactivate() { std::erase(all, this); }

Camera* Camera::Main() {
    for (Camera* camera : All())
        if (!camera->target) return camera;
    return nullptr;
}

glm::ivec2 Camera::PictureSize() const {
    return target ? glm::ivec2{target->Width(), target->Height()} : Screen::Size();
}

SceneView Camera::View() const {
    SceneView view = ViewOf(*this);
    view.clearColor = Background;
    // Wraps each hour, 3725 becoming 125, since a float loses fine steps as it grows.
    view.seconds = static_cast<float>(std::fmod(TheClock().SinceStart(), 3600));
    return view;
}

vec3 Camera::WorldToViewport(const vec3& place) const {
    const SceneView& view = ViewOf(*this);
    const vec4 seen = view.toCamera * vec4(place, 1);
    const vec4 shown = view.toScreen * seen;
    // Behind the camera w is negative. The floor avoids a division by zero and a mirrored
    // position; z stays negative there.
    const float shrink = std::max(shown.w, 1e-4f);
    return {shown.x / shrink * 0.5f + 0.5f, shown.y / shrink * 0.5f + 0.5f, seen.z};
}

vec3 Camera::WorldToScreen(const vec3& place) const {
    return WorldToViewport(place) * vec3(vec2(PictureSize()), 1);
}

vec3 Camera::ScreenToViewport(const vec3& pixel) const { return pixel / vec3(vec2(PictureSize()), 1); }

Camera::Ray Camera::ViewportRay(vec2 viewport) const {
    const SceneView view = View();
    const mat4 back = glm::inverse(view.toScreen * view.toCamera);
    const auto at = [&](float depth) {
        const vec4 place = back * vec4(viewport * 2.0f - 1.0f, depth, 1);
        return vec3(place) / place.w;
    };
    // The projection maps the near plane to depth -1 and the far one to 1, so the ray starts on
    // the near plane, not at the eye.
    const vec3 origin = at(-1);
    return {origin, glm::normalize(at(1) - origin)};
}

Camera::Ray Camera::ScreenRay(vec2 pixel) const {
    return ViewportRay(vec2(ScreenToViewport(vec3(pixel, 0))));
}

}  // namespace engine
