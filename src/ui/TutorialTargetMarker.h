#pragma once

// A turning ring around an enemy or a chest, which it follows over the screen.

#include <optional>

#include "core/easing/Easing.h"
#include "engine/Callback.h"
#include "engine/ui/AlphaGroup.h"

namespace velmora {

class TutorialTargetMarker : public engine::Component {
public:
    using Needs = engine::AlphaGroup;

    void Fields(engine::FieldList& f) { f(FIELDS(ScaleSize)); }

    void SetTarget(engine::Object* followed) { target = followed; }
    /// Calls back when the marker is invisible.
    void FadeOut(engine::Callback<> callback);

    void OnStart() override;
    void OnUpdate() override;

    float ScaleSize = 2;

private:
    void Fade(float alpha, float fromScale, float toScale, util::SplineEasing curve);
    void FollowTarget();

    engine::Ref<engine::Object> target;
    std::optional<util::ValueEasing> alphaEasing, scaleEasing;
    engine::Callback<> easingCallback;
    float elapsedTime = 0;
};

}  // namespace velmora
