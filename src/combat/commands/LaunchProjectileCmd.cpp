#include "combat/commands/LaunchProjectileCmd.h"

#include "combat/weapons/ProjectileWeapon.h"

namespace velmora::statemachine {

REGISTER_COMMAND(LaunchProjectileCmd);

void LaunchProjectileCmd::OnEnter() {
    const engine::Object* object = context->ContextGameObject();
    auto* gun = object ? object->Get<ProjectileWeapon>() : nullptr;
    if (gun && LaunchTransform) gun->Shoot(*LaunchTransform);
    Finished();
}

}  // namespace velmora::statemachine
