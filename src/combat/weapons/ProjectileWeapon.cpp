#include "combat/weapons/ProjectileWeapon.h"

#include <algorithm>

#include "combat/commands/LaunchProjectileCmd.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"
#include "script/commands/WaitCmd.h"

namespace velmora {

using engine::Callback;
using statemachine::MiniStateMachine;

REGISTER_COMPONENT(ProjectileWeapon, Phase::Ships);

void ProjectileWeapon::Shoot(const engine::Object& muzzle) {
    Fire({Projectile, muzzle.Position(), muzzle.Rotation(),
          muzzle.Forward() * std::max(1.0f, ControllPointDistance), Speed * speedFactor, true});
}

void ProjectileWeapon::SetDPS(double dps) {
    float seconds = 0;
    for (const auto* wait : Commands.GetCommands<statemachine::WaitCmd>()) seconds += wait->Duration;
    const size_t shots = Commands.GetCommands<statemachine::LaunchProjectileCmd>().size();
    if (shots > 0) SetDamage(seconds * dps / static_cast<double>(shots));
}

void ProjectileWeapon::ActivateWeapon() {
    if (stateMachine) return;
    // Binding the gun's own object switches on all guns there, this one too: the run must be known by then.
    const auto run = stateMachine = MiniStateMachine::Create(Commands.Clone());
    run->Context().SetGameObject(Owner(), false, true);
    run->CommandCompleted += Callback<MiniStateMachine&>::Of<&ProjectileWeapon::OnScriptEnded>(this);
    run->Activate();
}

void ProjectileWeapon::DeactivateWeapon() {
    if (stateMachine) stateMachine->CommandCompleted.Clear();
    stateMachine = nullptr;
}

void ProjectileWeapon::OnScriptEnded(MiniStateMachine&) {
    DeactivateWeapon();
    StateMachineCompleted();
}

void ProjectileWeapon::OnUpdate() {
    if (const auto run = stateMachine)
        run->Update(TargetsPlayer() ? TimeManager::NonPlayerDeltaTime() : TimeManager::DeltaTime());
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
