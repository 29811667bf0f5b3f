/*
 * Polls the animation and, once it has stopped, calls the handler of the fade that has just ended;
 * in other states nothing happens.
 */
#include "screens/rewards/LoopingFX.h"

namespace velmora::ui {

void LoopingFX::OnUpdate() {
    if (Get<engine::Animation>()->IsPlaying()) return;
    if (state == LoopingFXState::FadeIn) return OnFadedIn();
    if (state == LoopingFXState::FadeOut) OnFadedOut();
}

void LoopingFX::playAnimation(const std::shared_ptr<engine::AnimationClip>& clip, float speed) {
    auto* animation = Get<engine::Animation>();
    if (animation->Play(clip)) animation->SetSpeed(clip->Name(), speed);
}

}  // namespace velmora::ui
