/*
 * Places the camera at once or through easings that OnUpdate advances. A new tween or zoom
 * replaces a running one and starts from where the camera is now. SetPosition doesn't end a
 * running tween, which sets its own position again at the next update.
 */
#include "combat/visuals/CameraMover.h"

#include "core/time/TimeManager.h"

namespace velmora {

using util::SplineEasing;

REGISTER_COMPONENT(CameraMover);

void CameraMover::OnStart() {
    Owner().SetRotation(engine::FromEuler(RotationPerspective));
    Owner().SetPosition(DefaultPositionPerspective);
}

void CameraMover::SetPosition(const vec3& offset) {
    Owner().SetLocalPosition(DefaultPositionPerspective + offset);
}

void CameraMover::TweenToPosition(const vec3& offset, float duration, SplineEasing easing) {
    positionEasing.emplace(Owner().LocalPosition(), DefaultPositionPerspective + offset, duration, easing);
}

void CameraMover::Zoom(const vec3& position, float fieldOfView) {
    // Unlike in TweenToPosition, the position is no offset. Both easings take one second, so place
    // and field of view arrive together.
    positionEasing.emplace(Owner().LocalPosition(), position, 1.0f, SplineEasing::BackOut);
    if (camera) fovEasing.emplace(camera->FieldOfView, fieldOfView, 1.0f, SplineEasing::BackOut);
}

void CameraMover::OnUpdate() {
    const float time = TimeManager::DeltaTime();
    if (positionEasing) {
        positionEasing->Increase(time);
        // Applied before the easing is dropped, so its last value still reaches the camera.
        Owner().SetLocalPosition(positionEasing->Current());
        if (positionEasing->EndReached()) positionEasing.reset();
    }
    if (fovEasing) {
        fovEasing->Increase(time);
        if (camera) camera->FieldOfView = fovEasing->Current();
        if (fovEasing->EndReached()) fovEasing.reset();
    }
}

}  // namespace velmora
