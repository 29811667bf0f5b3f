#pragma once

// A camera that moves in when its scene opens.

#include "core/easing/Glide.h"
#include "engine/Component.h"

namespace velmora {

class CameraFadeIn : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(FromZ, ToZ, Duration));
        f(FIELDS(Easing));
    }
    void OnStart() override;
    void OnUpdate() override;

private:
    void MoveTo(float z);

    float FromZ = 0;
    float ToZ = 0;
    util::SplineEasing Easing{};
    float Duration = 0;
    util::Glide place;
};

}  // namespace velmora
