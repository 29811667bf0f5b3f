/*
 * Moves the shot along its forward axis, 8 units in 0.1 seconds at speed 80, until a contact
 * bursts it.
 */
#include "combat/projectiles/SimpleProjectile.h"

namespace velmora {

REGISTER_COMPONENT(SimpleProjectile);

void SimpleProjectile::Update_internal(float seconds) {
    if (IsLost()) return Release();
    Owner().SetPosition(Owner().Position() + Owner().Forward() * (speed * seconds));
}

void SimpleProjectile::OnContact(engine::Collider&, engine::Collider& other) { Burst(other, true); }

}  // namespace velmora
