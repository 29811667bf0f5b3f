#include "core/scene/CameraFadeIn.h"

#include "core/time/TimeManager.h"
#include "engine/Object.h"

namespace velmora {

REGISTER_COMPONENT(CameraFadeIn);

void CameraFadeIn::OnStart() {
    MoveTo(FromZ);
    easing.emplace(FromZ, ToZ, Duration, Easing);
}

void CameraFadeIn::OnUpdate() {
    if (!easing) return;
    easing->Increase(TimeManager::DeltaTime());
    MoveTo(easing->Current());
    if (easing->EndReached()) easing.reset();
}

void CameraFadeIn::MoveTo(float z) {
    engine::vec3 place = Owner().LocalPosition();
    place.z = z;
    Owner().SetLocalPosition(place);
}

}  // namespace velmora
