/*
 * Works in the camera's viewport, where 0 to 1 spans the screen on both axes.
 */
#include "core/scene/CachedCamera.h"

#include "engine/Platform.h"

using engine::Camera;
using engine::vec3;

namespace velmora::util::GameUtil {

bool IsVisible(const Camera& camera, const vec3& position) {
    const vec3 place = camera.WorldToViewport(position);
    return place.x >= 0 && place.x <= 1 && place.y >= 0 && place.y <= 1;
}

bool IsOutOfScreenDestroyable(const Camera& camera, const vec3& position) {
    const vec3 place = camera.WorldToViewport(position);
    // Two whole screen widths of margin at each side, but only a tenth of the height above and
    // below.
    return place.x < -2 || place.x > 3 || place.y < -0.1f || place.y > 1.1f;
}

vec3 GetRandomScreenPosition(const Camera& camera) {
    const float x = engine::TheRandom().Float();
    const float y = engine::TheRandom().Float();
    // A ray that doesn't meet the ground gives the origin.
    return camera.ViewportRay({x, y}).MeetGround().value_or(vec3(0));
}

}  // namespace velmora::util::GameUtil
