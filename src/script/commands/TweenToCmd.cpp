/*
 * Moves and turns the run's object to a target relative to the anchor, over Duration or at once if
 * that is 0 or less.
 */
#include "script/commands/TweenToCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TweenToCmd);

void TweenToCmd::OnEnter() {
    if (Duration <= 0) {
        context->TeleportTo(Position, engine::FromEuler(Rotation));
        return Finished();
    }
    // The start is read on entry, so a repeated command starts from the object's current place.
    position.emplace(context->GetPosition(), Position, Duration, Easing);
    rotation.emplace(engine::ToEuler(context->GetRotation()), Rotation, Duration, Easing);
}

void TweenToCmd::OnUpdate(float deltaTime) {
    position->Increase(deltaTime);
    rotation->Increase(deltaTime);
    context->ApplyPosition(position->Current(), engine::FromEuler(rotation->Current()));
    // Both tweens share Duration and deltaTime, so one check covers both.
    if (position->EndReached()) Finished();
}

}  // namespace velmora::statemachine
