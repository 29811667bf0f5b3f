/*
 * Passes the chosen action to the LaserWeapon in the script's context and finishes in the same
 * call; without such a weapon nothing is switched, but the script still goes on.
 */
#include "combat/commands/LaserBeamCmd.h"

#include "combat/lasers/LaserWeapon.h"
#include "script/StateMachineContext.h"

namespace velmora::statemachine {

REGISTER_COMMAND(LaserBeamCmd);

void LaserBeamCmd::OnEnter() {
    if (auto* laser = context->Get<LaserWeapon>()) {
        switch (ActionType) {
            case LaserBeamCmdType::Activate:
                laser->ActivateBeam();
                break;
            case LaserBeamCmdType::Deactivate:
                laser->DeactivateBeam();
                break;
            case LaserBeamCmdType::Retarget:
                laser->Retarget();
                break;
        }
    }
    Finished();
}

}  // namespace velmora::statemachine
