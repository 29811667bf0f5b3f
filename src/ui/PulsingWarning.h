#pragma once

// A warning that fades in, stays for a moment and fades out again.

#include "core/easing/Glide.h"
#include "engine/ui/AlphaGroup.h"
#include "ui/Highlight.h"

namespace velmora {

class PulsingWarning : public Highlight {
public:
    using Needs = engine::AlphaGroup;
    enum class PulseState { None, FadeIn, FadeOut, Wait };

    void Fields(engine::FieldList& f) {
        f(FIELDS(StartAutomatically, Endless, FadeInEasing, FadeInDuration, WaitDuration, FadeOutEasing,
                 FadeOutDuration));
    }

    bool State() const override { return state != PulseState::None; }
    /// Switched off, the warning disappears at once. Callbacks that wait for its end run after the next
    /// warning.
    void SetHighlight(bool on) override;
    /// A warning that is fading in or fully visible goes on; one that is fading out fades in again.
    void Pulse(engine::Callback<> callback) override;

    void OnCreate() override { Get<engine::AlphaGroup>()->SetAlpha(0); }
    void OnActivate() override;
    void OnUpdate() override;
    void OnDeactivate() override { SetHighlight(false); }

    bool StartAutomatically = false;
    bool Endless = false;  // repeats, and never calls back
    util::SplineEasing FadeInEasing = util::SplineEasing::QuadOut;
    float FadeInDuration = 0.2f;
    float WaitDuration = 1;
    util::SplineEasing FadeOutEasing = util::SplineEasing::QuadIn;
    float FadeOutDuration = 0.4f;

private:
    void Appear() { Fade(PulseState::FadeIn, 1, FadeInDuration, FadeInEasing); }
    void Fade(PulseState next, float to, float duration, util::SplineEasing curve);
    void GoOn();

    util::Glide alpha;
    PulseState state = PulseState::None;
};

}  // namespace velmora
