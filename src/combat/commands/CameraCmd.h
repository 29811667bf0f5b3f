#pragma once

// Moves the camera of the fight: at once, or smoothly while the script goes on. Positions are relative to the
// camera's default position.

#include "core/easing/Easing.h"
#include "engine/Object.h"
#include "script/StateCmd.h"

namespace velmora::statemachine {

class CameraCmd : public StateCmd<CameraCmd, StateCmdType::Camera> {
public:
    enum class CameraCmdType : int32_t { SetCameraPos, TweenCameraPos };

    void Fields(auto& f) { f(FIELDS(CmdType, Position, Duration, Easing)); }
    void OnEnter() override;

    CameraCmdType CmdType{};
    engine::vec3 Position{0};
    float Duration = 0;
    util::SplineEasing Easing{};
};

}  // namespace velmora::statemachine
