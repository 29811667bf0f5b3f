#pragma once

// Fires by a script of its own: waits, shots from this muzzle and that one, and a jump back to the start. It
// stands on a child of its ship, which the script then moves as it likes. A script that ends silences the
// gun.

#include "combat/weapons/FiringScript.h"
#include "combat/weapons/ProjectileGun.h"

namespace velmora {

class ProjectileWeapon : public ProjectileGun, public FiringScript, public ISanityCheck {
public:
    void Fields(engine::FieldList& f) {
        ProjectileGun::Fields(f);
        f("Speed", Speed);
        f("ControllPointDistance", ControllPointDistance);
        f("Commands", Commands);
    }

    float Speed = 10;
    float ControllPointDistance = 1;  // how far a shot leaves straight before it turns; 1 at least
    statemachine::ProjectileWeaponStateCmdList Commands;

    /// The script's command to fire.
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
