/*
 * Glides the object's local z from FromZ to ToZ: OnStart puts the object and the glide at FromZ,
 * and OnUpdate moves both on.
 */
#include "core/scene/CameraFadeIn.h"

#include "core/time/TimeManager.h"
#include "engine/Object.h"

namespace velmora {

REGISTER_COMPONENT(CameraFadeIn);

void CameraFadeIn::OnStart() {
    MoveTo(FromZ);
    place.Set(FromZ);
    place.To(ToZ, Duration, Easing);
}

void CameraFadeIn::OnUpdate() {
    place.Move(TimeManager::DeltaTime(), [this](float z) { MoveTo(z); });
}

// Leaves x and y as they are.
void CameraFadeIn::MoveTo(float z) {
    engine::vec3 place = Owner().LocalPosition();
    place.z = z;
    Owner().SetLocalPosition(place);
}

}  // namespace velmora
