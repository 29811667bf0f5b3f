#include "ui/ProgressBar.h"

#include <utility>

#include "core/Phase.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(ProgressBar, Phase::Interface);

void ProgressBar::SetProgress(float progress, float duration, util::SplineEasing curve,
                              engine::Callback<> reached) {
    callback = std::move(reached);
    easing.emplace(easing ? easing->Current() : resetVal, progress, duration, curve);
    if (!easing->EndReached()) return;
    Show(progress);
    std::exchange(callback, {})();
}

void ProgressBar::Reset(float progress) {
    easing.reset();
    resetVal = progress;
    Show(progress);
}

void ProgressBar::OnUpdate() {
    if (!easing || easing->EndReached()) return;
    easing->Increase(engine::World::Current().FrameTime());
    Show(easing->Current());
    if (easing->EndReached()) std::exchange(callback, {})();
}

}  // namespace velmora
