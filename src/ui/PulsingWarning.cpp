/*
 * Runs a warning through fade-in, wait and fade-out by gliding one alpha value. Each stage ends by
 * calling GoOn, which starts the next, and the last one either begins again or runs the stored
 * callbacks.
 */
#include "ui/PulsingWarning.h"

#include "core/Phase.h"
#include "engine/World.h"
#include "engine/audio/AudioSource.h"

using engine::AlphaGroup;

namespace velmora {

REGISTER_COMPONENT(PulsingWarning, Phase::Interface);

void PulsingWarning::OnActivate() {
    if (StartAutomatically) Pulse(nullptr);
}

void PulsingWarning::SetHighlight(bool on) {
    if (on) return Pulse(nullptr);
    state = PulseState::None;
    alpha.Set(0);
    Get<AlphaGroup>()->SetAlpha(0);
}

void PulsingWarning::Pulse(engine::Callback<> callback) {
    // Stored before the state is checked, so a callback that comes during a running warning waits
    // for the same end.
    if (callback) endedCallbacks.push_back(std::move(callback));
    if (state != PulseState::None && state != PulseState::FadeOut) return;
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
    Appear();
}

void PulsingWarning::Fade(PulseState next, float to, float duration, util::SplineEasing curve) {
    state = next;
    alpha.To(to, duration, curve, engine::Callback<>::Of<&PulsingWarning::GoOn>(this));
}

void PulsingWarning::OnUpdate() {
    alpha.Move(engine::World::Current().FrameTime(), [this](float now) { Get<AlphaGroup>()->SetAlpha(now); });
}

void PulsingWarning::GoOn() {
    switch (state) {
        case PulseState::FadeIn:
            // Gliding from 1 to 1 changes nothing visible and serves as the timer.
            return Fade(PulseState::Wait, 1, WaitDuration, util::SplineEasing::Linear);
        case PulseState::Wait:
            return Fade(PulseState::FadeOut, 0, FadeOutDuration, FadeOutEasing);
        case PulseState::FadeOut:
            // Set before the callbacks run, so that one of them can start a new pulse.
            state = PulseState::None;
            return Endless ? Appear() : RunEndedCallbacks();
        case PulseState::None:
            return;
    }
}

}  // namespace velmora
