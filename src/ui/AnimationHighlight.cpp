/*
 * Plays the clip and, when an update finds it over, clears the state and runs the callbacks queued
 * by Pulse.
 */
#include "ui/AnimationHighlight.h"

#include "core/Phase.h"

namespace velmora {

REGISTER_COMPONENT(AnimationHighlight, Phase::Interface);

void AnimationHighlight::SetHighlight(bool) {
    if (state) return;
    if (AnimComp) AnimComp->Play(AnimClip);
    state = true;
}

void AnimationHighlight::Pulse(engine::Callback<> callback) {
    endedCallbacks.push_back(std::move(callback));
    SetHighlight(true);
}

void AnimationHighlight::OnUpdate() {
    if (!state || (AnimComp && AnimComp->IsPlaying())) return;
    // Cleared first, so that a callback can start the next pulse.
    state = false;
    RunEndedCallbacks();
}

}  // namespace velmora
