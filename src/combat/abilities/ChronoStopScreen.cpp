#include "combat/abilities/ChronoStopScreen.h"

#include <utility>

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(ChronoStopScreen, Phase::Interface);

void ChronoStopScreen::FadeIn(engine::Callback<> callback) {
    AnimEndedCallback = std::move(callback);
    if (auto* animation = Get<engine::Animation>()) animation->Play(StartAnim);
}

void ChronoStopScreen::OnUpdate() {
    const auto* animation = Get<engine::Animation>();
    if (!animation || !animation->IsPlaying()) std::exchange(AnimEndedCallback, {})();
}

}  // namespace velmora
