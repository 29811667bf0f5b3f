/*
 * Loads the chosen colours first and attaches the parts afterwards, so that they can be painted at
 * once; the caller's callback runs last.
 */
#include "combat/ship/JumpEffectShip.h"

#include "combat/ship/PlayerShipHelper.h"

namespace velmora {

REGISTER_COMPONENT(JumpEffectShip);

void JumpEffectShip::Initialize(engine::Callback<> callback) {
    PlayerShipHelper::EnsurePlayerShipAssets(engine::Callback<>::Do(this, [this, callback] {
        PlayerShipHelper::PutPartsOn(*Container, ShipLight::Menu);
        callback();
    }));
}

}  // namespace velmora
