/*
 * Moves the run's object along a spline by distance, not by time share: Speed 14 and a deltaTime
 * of 0.5 advance it by 7 units.
 */
#include "script/commands/MoveOnSplineCmd.h"

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(MoveOnSplineCmd);

void MoveOnSplineCmd::OnEnter() {
    way.Start(Points, Loop ? LoopIdx : LazySplineIterator::kNoLoop, 1, Tau);
    // A teleport, so that the object hits nothing on its way to the start.
    if (!Points.empty()) context->TeleportTo(way.Position(), way.Rotation());
}

void MoveOnSplineCmd::OnUpdate(float deltaTime) {
    way.Increase(Speed * deltaTime);
    if (!Points.empty()) context->ApplyPosition(way.Position(), way.Rotation());
    if (way.EndReached()) Finished();
}

std::string MoveOnSplineCmd::FindFault(const StateCmdList&) const {
    if (Points.empty()) return "a way needs \"Points\"";
    return Speed > 0 ? "" : "nothing moves with \"Speed\" 0";
}

}  // namespace velmora::statemachine
