#pragma once

// Moves the object along a curve through some points, relative to the group's position, and turns it in the
// direction of flight:
//
//     { "MoveOnSpline": { "Speed": 14, "Points": [[0, 0, 60], [8, 0, 40], [0, 0, 25]] } }
//
// With Loop it returns from the last point to the one at LoopIdx, and repeats this for ever.

#include "script/LazySplineIterator.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class MoveOnSplineCmd : public StateCmd<MoveOnSplineCmd, StateCmdType::MoveOnSpline> {
public:
    void Fields(auto& f) { f(FIELDS(Speed, Tau, Points, Loop, LoopIdx)); }
    void OnEnter() override;
    void OnUpdate(float deltaTime) override;
    std::string FindFault(const StateCmdList& script) const override;

    float Speed = 0;  // units a second
    float Tau = 0.5f;
    std::vector<glm::vec3> Points;
    bool Loop = false;
    int32_t LoopIdx = 0;

private:
    LazySplineIterator way;
};

}  // namespace velmora::statemachine
