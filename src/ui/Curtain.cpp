/*
 * Fade switches the canvas group on, OnUpdate moves its alpha by the frame time, and EndFade
 * switches it off again if it ended transparent.
 */
#include "ui/Curtain.h"

#include "engine/World.h"

namespace velmora {

void Curtain::OnCreate() {
    Owner().KeepAcrossScenes();
    canvasGroup->SetAlpha(0);
    canvasGroup->Owner().SetActive(false);
}

void Curtain::Fade(float goal, float duration, engine::Callback<> callback) {
    canvasGroup->Owner().SetActive(true);
    if (alpha.Value() == goal) duration = 0;  // nothing changes, so the callback needn't wait
    alpha.To(goal, duration, util::SplineEasing::Linear, std::move(callback));
}

void Curtain::OnUpdate() {
    alpha.Move(engine::World::Current().FrameTime(), [this](float now) {
        canvasGroup->SetAlpha(now);
        if (!alpha.IsMoving()) EndFade();
    });
}

void Curtain::EndFade() {
    OnFadeEnded();
    // After a fade to 1 the group stays active, so it goes on covering the screen.
    if (alpha.Value() <= 0) canvasGroup->Owner().SetActive(false);
}

}  // namespace velmora
