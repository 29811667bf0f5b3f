/*
 * Sets or tweens the position if there is a CameraMover, and finishes at once either way, without
 * waiting for Duration to pass.
 */
#include "combat/commands/CameraCmd.h"

#include "combat/visuals/CameraMover.h"

namespace velmora::statemachine {

REGISTER_COMMAND(CameraCmd);

void CameraCmd::OnEnter() {
    if (CameraMover* camera = CameraMover::Instance()) {
        if (CmdType == CameraCmdType::SetCameraPos) camera->SetPosition(Position);
        if (CmdType == CameraCmdType::TweenCameraPos) camera->TweenToPosition(Position, Duration, Easing);
    }
    Finished();
}

}  // namespace velmora::statemachine
