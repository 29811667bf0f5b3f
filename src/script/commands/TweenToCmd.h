#pragma once

// Moves the object smoothly to a position and a rotation, relative to the group's position. Angles are
// interpolated as numbers: from 350 to 10 degrees, the object turns back through 180 degrees.

#include <optional>

#include "core/easing/Easing.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class TweenToCmd : public StateCmd<TweenToCmd, StateCmdType::TweenTo> {
public:
    void Fields(auto& f) { f(FIELDS(Position, Rotation, Easing, Duration)); }
    void OnEnter() override;
    void OnUpdate(float deltaTime) override;

    glm::vec3 Position{0};
    glm::vec3 Rotation{0};  // degrees
    util::SplineEasing Easing{};
    float Duration = 0;  // seconds

private:
    std::optional<util::Vector3Easing> position;
    std::optional<util::Vector3Easing> rotation;
};

}  // namespace velmora::statemachine
