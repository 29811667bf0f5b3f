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
    easingCallback = std::move(callback);
    Fade(0, 2, 1, util::SplineEasing::BackIn);
}

void TutorialTargetMarker::Fade(float alpha, float fromScale, float toScale, util::SplineEasing curve) {
    constexpr float duration = 0.5f;
    alphaEasing.emplace(Get<AlphaGroup>()->Alpha(), alpha, duration, curve);
    scaleEasing.emplace(fromScale, toScale, duration, curve);
}

void TutorialTargetMarker::OnUpdate() {
    const float frameTime = engine::World::Current().FrameTime();
    elapsedTime += frameTime;
    FollowTarget();
    Owner().SetLocalRotation(engine::FromEuler({0, 0, elapsedTime * 50}));
    if (scaleEasing) {
        scaleEasing->Increase(frameTime);
        Owner().SetLocalScale({scaleEasing->Current(), scaleEasing->Current(), 1});
        if (scaleEasing->EndReached()) scaleEasing.reset();
    }
    if (!alphaEasing) return;
    alphaEasing->Increase(frameTime);
    // The easing curve overshoots its start and end values.
    Get<AlphaGroup>()->SetAlpha(std::clamp(alphaEasing->Current(), 0.0f, 1.0f));
    if (!alphaEasing->EndReached()) return;
    alphaEasing.reset();
    std::exchange(easingCallback, {})();
}

void TutorialTargetMarker::FollowTarget() {
    const engine::Camera* camera = engine::Camera::Main();
    if (target && camera) Owner().SetPosition(camera->WorldToScreen(target->Position()));
}

}  // namespace velmora
