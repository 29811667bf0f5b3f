#include "combat/abilities/Reboot.h"

#include "combat/abilities/AbilityManager.h"

namespace velmora {

REGISTER_COMPONENT(Reboot);

void Reboot::Begin() {
    AttachToShip();  // where its light plays until the next reset
    AbilityManager::Instance().ResetCooldowns();
    Complete();
}

}  // namespace velmora
