#pragma once

// A turning ring around an enemy or a chest, which it follows over the screen.

#include "core/easing/Glide.h"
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
    void Fade(float toAlpha, float fromScale, float toScale, util::SplineEasing curve);
    void FollowTarget();

    engine::Ref<engine::Object> target;
    util::Glide alpha, scale;
    engine::Callback<> easingCallback;
    float elapsedTime = 0;
};

}  // namespace velmora
