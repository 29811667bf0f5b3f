#pragma once

// The camera that the player looks through, looked up once; and what a place means on its picture.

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

/// Something that plays before a camera of its own.
class AnimatedObjectWithCamera : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f("Cam", Cam); }
    engine::Ref<engine::Camera> Cam;
};

namespace GameUtil {

bool IsVisible(const engine::Camera& camera, const engine::vec3& position);
/// So far outside that a shot won't come back. There is more room at the sides, where enemies wait.
bool IsOutOfScreenDestroyable(const engine::Camera& camera, const engine::vec3& position);
/// Somewhere on the ground that the camera sees.
engine::vec3 GetRandomScreenPosition(const engine::Camera& camera);

}  // namespace GameUtil
}  // namespace velmora::util
