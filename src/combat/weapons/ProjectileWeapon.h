#pragma once

// A gun that fires by a script: waits, shots from its different muzzles, and a jump back to the start. The
// gun must be on a child object of its ship, since its script can move the object that it is on. The gun
// stops firing when the script ends.

#include "combat/weapons/FiringScript.h"
#include "combat/weapons/ProjectileGun.h"

namespace velmora {

class ProjectileWeapon : public ProjectileGun, public FiringScript, public ISanityCheck {
public:
    void Fields(engine::FieldList& f) {
        ProjectileGun::Fields(f);
        f(FIELDS(Speed, ControllPointDistance, Commands));
    }

    float Speed = 10;
    float ControllPointDistance = 1;  // how far a shot flies straight before it turns; at least 1
    statemachine::ProjectileWeaponStateCmdList Commands;

    /// Called by the script's LaunchProjectile command.
    void Shoot(const engine::Object& muzzle);

    void SetDPS(double dps) override;
    void SetSpeedFactor(double factor) override { speedFactor = static_cast<float>(factor); }
    void ActivateWeapon() override;
    void DeactivateWeapon() override { StopFiring(); }

    void OnUpdate() override;
    void Reset() override { speedFactor = 1; }
    void onObjectReleased(engine::Object& released) override;
    void Check(std::vector<std::string>& complaints) const override;
    void CheckLines(engine::Faults& faults) const override { Commands.CheckLines(faults); }

private:
    float speedFactor = 1;
};

}  // namespace velmora
