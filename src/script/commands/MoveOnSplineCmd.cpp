#include "script/commands/MoveOnSplineCmd.h"

#include <algorithm>

#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(MoveOnSplineCmd);

void MoveOnSplineCmd::OnEnter() {
    way.Start(Points, Loop ? LoopIdx : LazySplineIterator::kNoLoop, 1, Tau);
    if (context && !Points.empty()) context->TeleportTo(way.Position(), way.Rotation());
}

void MoveOnSplineCmd::OnUpdate(float deltaTime) {
    way.Increase(Speed * deltaTime);
    if (context && !Points.empty()) context->ApplyPosition(way.Position(), way.Rotation());
    if (way.EndReached()) Finished();
}

void MoveOnSplineCmd::Check(std::vector<std::string>& complaints) const {
    if (Points.size() < 2) complaints.push_back("a way needs two points");
    if (Speed <= 0) complaints.push_back("a way needs a speed");
    if (std::ranges::adjacent_find(Points) != Points.end())
        complaints.push_back("two points of a way lie in the same place");
    if (Loop && (LoopIdx < 0 || LoopIdx + 3 > static_cast<int>(Points.size())))
        complaints.push_back("a loop needs two points behind the one to which it returns");
}

}  // namespace velmora::statemachine
