/*
 * Shoots once from LaunchTransform and finishes at once; without a gun or a muzzle no shot is
 * fired.
 */
#include "combat/commands/LaunchProjectileCmd.h"

#include "combat/weapons/ProjectileWeapon.h"

namespace velmora::statemachine {

REGISTER_COMMAND(LaunchProjectileCmd);

void LaunchProjectileCmd::OnEnter() {
    auto* gun = context->Get<ProjectileWeapon>();
    if (gun && LaunchTransform) gun->Shoot(*LaunchTransform);
    Finished();
}

}  // namespace velmora::statemachine
