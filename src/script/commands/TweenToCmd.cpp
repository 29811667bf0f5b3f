#include "script/commands/TweenToCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(TweenToCmd);

void TweenToCmd::OnEnter() {
    if (!context) return Finished();
    if (Duration <= 0) {
        context->TeleportTo(Position, engine::FromEuler(Rotation));
        return Finished();
    }
    position.emplace(context->GetPosition(), Position, Duration, Easing);
    rotation.emplace(engine::ToEuler(context->GetRotation()), Rotation, Duration, Easing);
}

void TweenToCmd::OnUpdate(float deltaTime) {
    if (!position) return;
    position->Increase(deltaTime);
    rotation->Increase(deltaTime);
    context->ApplyPosition(position->Current(), engine::FromEuler(rotation->Current()));
    if (!position->EndReached()) return;
    position.reset();
    rotation.reset();
    Finished();
}

}  // namespace velmora::statemachine
