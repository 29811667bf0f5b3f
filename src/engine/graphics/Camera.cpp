#include "engine/graphics/Camera.h"

#include <algorithm>
#include <glm/ext/matrix_clip_space.hpp>

#include "engine/Platform.h"

namespace engine {

REGISTER_COMPONENT(Camera);

namespace {

glm::ivec2 screenSize{1080, 1920};

std::vector<Camera*>& ActiveCameras() {
    static std::vector<Camera*> cameras;
    return cameras;
}

}  // namespace

glm::ivec2 Screen::Size() { return screenSize; }
void Screen::SetSize(glm::ivec2 pixels) { screenSize = glm::max(pixels, 1); }

std::optional<vec3> Camera::Ray::MeetGround(float height) const {
    const float distance = (height - origin.y) / direction.y;
    if (direction.y == 0 || distance < 0) return std::nullopt;
    return origin + direction * distance;
}

void Camera::OnCreate() {
    layerMask = (Layers.empty() ? ~0u : engine::Layers::Mask(Layers)) & ~engine::Layers::Mask(HiddenLayers);
}

void Camera::OnActivate() {
    std::vector<Camera*>& all = ActiveCameras();
    all.insert(std::upper_bound(all.begin(), all.end(), this,
                                [](const Camera* a, const Camera* b) { return a->Order < b->Order; }),
               this);
}

void Camera::OnDeactivate() { std::erase(ActiveCameras(), this); }

const std::vector<Camera*>& Camera::All() { return ActiveCameras(); }

Camera* Camera::Main() {
    for (Camera* camera : All())
        if (!camera->target) return camera;
    return nullptr;
}

glm::ivec2 Camera::PictureSize() const {
    return target ? glm::ivec2{target->Width(), target->Height()} : Screen::Size();
}

SceneView Camera::View() const {
    SceneView view;
    view.eye = Owner().Position();
    const mat4 turned = glm::mat4_cast(glm::conjugate(Owner().Rotation()));
    view.toCamera =
        turned * glm::mat4(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, -view.eye.x, -view.eye.y, -view.eye.z, 1);
    const vec2 size(PictureSize());
    const float aspect = size.x / size.y;
    const float halfHeight = FlatHeight / 2;
    view.toScreen =
        Flat ? glm::orthoLH_NO(-halfHeight * aspect, halfHeight * aspect, -halfHeight, halfHeight, Near, Far)
             : glm::perspectiveLH_NO(glm::radians(FieldOfView), aspect, Near, Far);
    view.clearColor = Background;
    view.seconds = static_cast<float>(std::fmod(TheClock().SinceStart(), 3600));
    return view;
}

vec3 Camera::WorldToViewport(const vec3& place) const {
    const SceneView view = View();
    const vec4 seen = view.toCamera * vec4(place, 1);
    const vec4 shown = view.toScreen * seen;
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
    const vec3 origin = at(-1);
    return {origin, glm::normalize(at(1) - origin)};
}

Camera::Ray Camera::ScreenRay(vec2 pixel) const {
    return ViewportRay(vec2(ScreenToViewport(vec3(pixel, 0))));
}

}  // namespace engine
