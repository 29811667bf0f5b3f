/*
 * Passes time to the firing script, whose launch commands call Shoot, which hands the shot on to
 * ProjectileGun::Fire. Releasing the object stops the script, so a pooled gun does not come back
 * in the middle of a run.
 */
#include "combat/weapons/ProjectileWeapon.h"

#include <algorithm>

#include "combat/commands/LaunchProjectileCmd.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(ProjectileWeapon, Phase::Ships);

void ProjectileWeapon::Shoot(const engine::Object& muzzle) {
    // A distance of 0.2 counts as 1, so the first stretch never shrinks to nothing.
    Fire({Projectile, muzzle, muzzle.Rotation(), muzzle.Forward() * std::max(1.0f, ControllPointDistance),
          Speed * speedFactor, true});
}

void ProjectileWeapon::SetDPS(double dps) {
    const size_t shots = Commands.GetCommands<statemachine::LaunchProjectileCmd>().size();
    // Waits of 3 seconds in total and 6 launches turn a dps of 10 into 5 per shot.
    if (shots > 0) SetDamage(SecondsOf(Commands) * dps / static_cast<double>(shots));
}

void ProjectileWeapon::ActivateWeapon() {
    if (!IsFiring()) StartFiring(Owner(), Commands, true);
}

void ProjectileWeapon::OnUpdate() {
    KeepFiring(TargetsPlayer() ? TimeManager::NonPlayerDeltaTime() : TimeManager::DeltaTime());
}

void ProjectileWeapon::onObjectReleased(engine::Object& released) {
    ProjectileGun::onObjectReleased(released);
    DeactivateWeapon();
}

void ProjectileWeapon::Check(std::vector<std::string>& complaints) const {
    if (!Projectile) complaints.push_back("a gun needs a Projectile");
    if (Commands.GetCommands<statemachine::LaunchProjectileCmd>().empty())
        complaints.push_back("the script of a gun needs a LaunchProjectile");
}

}  // namespace velmora
