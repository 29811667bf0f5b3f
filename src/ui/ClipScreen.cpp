/*
 * Starts the clip and calls back at the first update that finds it over or missing.
 */
#include "ui/ClipScreen.h"

#include <utility>

namespace velmora {

void ClipScreen::FadeIn(engine::Callback<> callback) {
    AnimEndedCallback = std::move(callback);
    if (auto* animation = Get<engine::Animation>()) animation->Play(StartAnim);
}

void ClipScreen::OnUpdate() {
    const auto* animation = Get<engine::Animation>();
    // Emptied before the call, so that later updates don't report the end again.
    if (!animation || !animation->IsPlaying()) std::exchange(AnimEndedCallback, {})();
}

}  // namespace velmora
