/*
 * Sets the fill's width from a gliding value, which OnUpdate advances by the frame time.
 */
#include "ui/ProgressBar.h"

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(ProgressBar, Phase::Interface);

void ProgressBar::SetProgress(float progress, float duration, util::SplineEasing curve,
                              engine::Callback<> reached) {
    shown.To(progress, duration, curve, std::move(reached));
    // Shows the jump at once instead of waiting for the next frame's update.
    if (duration == 0) OnUpdate();
}

void ProgressBar::Reset(float progress) {
    shown.Set(progress);
    Show(progress);
}

void ProgressBar::OnUpdate() {
    shown.Move(engine::World::Current().FrameTime(), [this](float progress) { Show(progress); });
}

}  // namespace velmora
