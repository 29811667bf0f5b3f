/*
 * Runs a cycle of four states on game time. OnUpdate ends the two resting states by their
 * duration, Fade starts a glide of the alpha, and the glide's callback OnFaded ends the two fading
 * states.
 */
#include "screens/fight/PlayerSpeechBubble.h"

#include "core/Phase.h"
#include "core/time/TimeManager.h"

using engine::AlphaGroup;
using velmora::util::SplineEasing;

namespace velmora::ui {

REGISTER_COMPONENT(PlayerSpeechBubble, Phase::Interface);

void PlayerSpeechBubble::OnCreate() { Get<AlphaGroup>()->SetAlpha(0); }

void PlayerSpeechBubble::OnUpdate() {
    constexpr float silence = 10, speech = 5;  // seconds
    const float gameTime = TimeManager::DeltaTime();
    timeElapsed += gameTime;
    if (state == State::Wait && timeElapsed >= silence) Fade(State::FadeIn, 1, SplineEasing::QuadIn);
    if (state == State::Show && timeElapsed >= speech) Fade(State::FadeOut, 0, SplineEasing::QuadOut);
    alpha.Move(gameTime, [this](float now) { Get<AlphaGroup>()->SetAlpha(now); });
}

void PlayerSpeechBubble::Fade(State during, float to, SplineEasing curve) {
    // Leaving the resting state here keeps OnUpdate from starting the same fade again in the next
    // frame.
    state = during;
    timeElapsed = 0;
    alpha.To(to, 0.5f, curve, engine::Callback<>::Of<&PlayerSpeechBubble::OnFaded>(this));
}

void PlayerSpeechBubble::OnFaded() {
    state = state == State::FadeIn ? State::Show : State::Wait;
    // Counts the rest from the end of the fade, so the half second of fading isn't taken from it.
    timeElapsed = 0;
}

}  // namespace velmora::ui
