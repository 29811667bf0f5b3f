#include "combat/abilities/Reboot.h"

#include "combat/abilities/AbilityManager.h"

namespace velmora {

REGISTER_COMPONENT(Reboot);

void Reboot::Begin() {
    AttachToShip();  // its effect stays there until ResetAbilities
    AbilityManager::Instance().ResetCooldowns();
    Complete();
}

}  // namespace velmora
