/*
 * Keeps a turning marker on its target's place on the screen while it fades and scales in or out.
 * OnStart begins the way in and FadeOut the way out. Both use the same two glides, which OnUpdate
 * moves on, and once alpha has come to rest, OnUpdate runs the callback that FadeOut stored.
 */
#include "ui/TutorialTargetMarker.h"

#include <algorithm>
#include <utility>

#include "core/Phase.h"
#include "engine/World.h"
#include "engine/graphics/Camera.h"

using engine::AlphaGroup;

namespace velmora {

REGISTER_COMPONENT(TutorialTargetMarker, Phase::Interface);

void TutorialTargetMarker::OnStart() {
    Get<AlphaGroup>()->SetAlpha(0);
    Fade(1, 3, ScaleSize, util::SplineEasing::BackOut);
}

void TutorialTargetMarker::FadeOut(engine::Callback<> callback) {
    // The marker itself keeps the callback: if OnStart comes only after this, it replaces the glide.
    easingCallback = std::move(callback);
    Fade(0, 2, 1, util::SplineEasing::BackIn);
}

void TutorialTargetMarker::Fade(float toAlpha, float fromScale, float toScale, util::SplineEasing curve) {
    constexpr float duration = 0.5f;
    // Alpha goes on from its present value, so a marker that is still appearing doesn't flash. The
    // scale restarts at the given value.
    alpha.Set(Get<AlphaGroup>()->Alpha());
    alpha.To(toAlpha, duration, curve);
    scale.Set(fromScale);
    scale.To(toScale, duration, curve);
}

void TutorialTargetMarker::OnUpdate() {
    const float frameTime = engine::World::Current().FrameTime();
    elapsedTime += frameTime;
    FollowTarget();
    Owner().SetLocalRotation(engine::FromEuler({0, 0, elapsedTime * 50}));
    scale.Move(frameTime, [this](float now) { Owner().SetLocalScale({now, now, 1}); });
    // The easing curve overshoots its start and end values.
    alpha.Move(frameTime, [this](float now) { Get<AlphaGroup>()->SetAlpha(std::clamp(now, 0.0f, 1.0f)); });
    // The callback is taken out before it is called, so it runs once, and a new one set during the
    // call is kept.
    if (!alpha.IsMoving()) std::exchange(easingCallback, {})();
}

void TutorialTargetMarker::FollowTarget() {
    const engine::Camera* camera = engine::Camera::Main();
    // Without a target or a camera, the marker stays where it is.
    if (target && camera) Owner().SetPosition(camera->WorldToScreen(target->Position()));
}

}  // namespace velmora
