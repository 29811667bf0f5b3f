#include "ui/Curtain.h"

#include <utility>

#include "engine/World.h"

namespace velmora {

void Curtain::BecomeInstance(engine::Ref<Curtain>& instance) {
    if (instance) return Owner().Destroy();
    instance = this;
    Owner().KeepAcrossScenes();
    canvasGroup->Owner().SetActive(false);
}

void Curtain::OnStart() {
    if (!alphaEasing) canvasGroup->SetAlpha(0);
}

void Curtain::Fade(float alpha, float duration, engine::Callback<> callback) {
    // An authored curtain is opaque; the first fade begins with nothing.
    if (!isBlocking) canvasGroup->SetAlpha(0);
    isBlocking = true;
    canvasGroup->Owner().SetActive(true);
    easingFinishedCallback = std::move(callback);
    alphaEasing.emplace(canvasGroup->Alpha(), alpha, duration, util::SplineEasing::Linear);
}

void Curtain::OnUpdate() {
    if (!alphaEasing) return;
    alphaEasing->Increase(engine::World::Current().FrameTime());
    canvasGroup->SetAlpha(alphaEasing->Current());
    if (!alphaEasing->EndReached()) return;
    alphaEasing.reset();
    OnFadeEnded();
    if (canvasGroup->Alpha() == 0) {
        canvasGroup->Owner().SetActive(false);
        isBlocking = false;
    }
    std::exchange(easingFinishedCallback, {})();
}

}  // namespace velmora
