#pragma once

// Moves the camera of a fight. Scripts can shift it from its default position. While the upgrade menu is
// open, the camera is further back, so that the whole field fits above the menu.

#include <optional>

#include "core/easing/Easing.h"
#include "core/scene/OnlyOne.h"
#include "engine/graphics/Camera.h"

namespace velmora {

class CameraMover : public OnlyOne<CameraMover> {
public:
    using vec3 = engine::vec3;

    void Fields(engine::FieldList& f) {
        f(FIELDS(camera, RotationPerspective, DefaultPositionPerspective, ZoomPositionPerspective,
                 DefaultFOVPerspective, ZoomFOVPerspective));
    }

    // Offsets from the default position.
    void SetPosition(const vec3& offset);
    void TweenToPosition(const vec3& offset, float duration, util::SplineEasing easing);
    void ZoomIn() { Zoom(ZoomPositionPerspective, ZoomFOVPerspective); }
    void ZoomOut() { Zoom(DefaultPositionPerspective, DefaultFOVPerspective); }

    const vec3& getDefaultPos() const { return DefaultPositionPerspective; }
    const vec3& getZoomPos() const { return ZoomPositionPerspective; }
    const vec3& getRot() const { return RotationPerspective; }
    float getDefaultFOV() const { return DefaultFOVPerspective; }
    float getZoomFOV() const { return ZoomFOVPerspective; }

    void OnStart() override;
    void OnUpdate() override;

private:
    void Zoom(const vec3& position, float fieldOfView);

    engine::Ref<engine::Camera> camera;
    vec3 DefaultPositionPerspective{0};
    vec3 ZoomPositionPerspective{0};
    vec3 RotationPerspective{0};  // in degrees
    float DefaultFOVPerspective = 60;
    float ZoomFOVPerspective = 60;

    std::optional<util::Vector3Easing> positionEasing;
    std::optional<util::ValueEasing> fovEasing;
};

}  // namespace velmora
