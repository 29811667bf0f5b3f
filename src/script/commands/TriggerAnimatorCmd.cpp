/*
 * Sets a trigger on the animator near the run's object and, with Wait, ends only on the named
 * animation event.
 */
#include "script/commands/TriggerAnimatorCmd.h"

#include "core/scene/AnimationEventReceiver.h"
#include "engine/animation/Animator.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TriggerAnimatorCmd);

namespace {

template <class T>
T* FindNear(const engine::Object* object) {
    if (!object) return nullptr;
    // A match among the parents wins over one among the children.
    T* found = object->GetInParents<T>();
    return found ? found : object->GetInChildren<T>();
}

}  // namespace

void TriggerAnimatorCmd::OnEnter() {
    const engine::Object* object = context->ContextGameObject();
    auto* animator = FindNear<engine::Animator>(object);
    if (!animator) {
        if (!Wait) Finished();
        return;
    }
    auto* receiver = Wait ? FindNear<AnimationEventReceiver>(object) : nullptr;
    // Registered before the trigger is set, so that an early event isn't missed.
    if (receiver) receiver->WaitForEvent(Event, engine::Callback<>::Of<&TriggerAnimatorCmd::OnEvent>(this));
    animator->SetTrigger(Trigger);
    // Also ends at once if Wait is set but no receiver was found.
    if (!receiver) Finished();
}

}  // namespace velmora::statemachine
