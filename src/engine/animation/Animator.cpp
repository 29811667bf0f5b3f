/*
 * Makes each state a named part of the ClipPlayer, with the trigger as the name, so that setting a
 * trigger starts a clip and the end of that clip may set the next trigger.
 */
#include "engine/animation/Animator.h"

namespace engine {

REGISTER_COMPONENT(Animator);

void AnimatorState::Fields(FieldList& f) {
    f.Required("Trigger", trigger);
    f.Required("Clip", clip);
    f("Then", then);
}

void Animator::OnLoaded() {
    ClearParts();
    for (const AnimatorState& state : states)
        if (state.clip) AddPart(state.trigger, state.clip);
}

void Animator::SetTrigger(std::string_view trigger) {
    if (Part* part = FindPart(trigger)) Start(*part);
}

void Animator::StartByItself() {
    if (!states.empty()) SetTrigger(states.front().trigger);
}

void Animator::OnClipEnd() {
    // The name of the current part is the trigger it was added under.
    for (const AnimatorState& state : states)
        if (state.trigger == current->name && !state.then.empty()) return SetTrigger(state.then);
}

}  // namespace engine
