#pragma once

// The main camera, looked up once; and where positions are on the screen.

#include "engine/graphics/Camera.h"

namespace velmora::util {

class CachedCamera {
public:
    /// None in a scene without a camera.
    engine::Camera* Main() {
        if (!mainCam) mainCam = engine::Camera::Main();
        return mainCam.Get();
    }

private:
    engine::Ref<engine::Camera> mainCam;
};

class AnimatedObjectWithCamera : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(Cam)); }
    engine::Ref<engine::Camera> Cam;
};

namespace GameUtil {

bool IsVisible(const engine::Camera& camera, const engine::vec3& position);
/// So far outside the screen that a shot can be destroyed. The margin is larger at the sides, where enemies
/// wait.
bool IsOutOfScreenDestroyable(const engine::Camera& camera, const engine::vec3& position);
/// A random position on the part of the ground that the camera sees.
engine::vec3 GetRandomScreenPosition(const engine::Camera& camera);

}  // namespace GameUtil
}  // namespace velmora::util
