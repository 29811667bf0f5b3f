#pragma once

// A gun that burns: one beam from each of its points. Its script aims the beams and switches them on and off:
//
//     "Commands": [ { "Label": "again" }, { "LaserBeam": "Retarget" }, { "LaserBeam": "Activate" },
//                   { "Wait": 2 }, { "LaserBeam": "Deactivate" }, { "Wait": 1.5 }, { "Jump": "again" } ]

#include <vector>

#include "combat/lasers/LaserRay.h"
#include "combat/weapons/FiringScript.h"
#include "combat/weapons/Weapon.h"
#include "core/time/TimeManager.h"

namespace velmora {

class LaserWeapon : public Weapon, public FiringScript, public ISanityCheck {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;
    void CheckLines(engine::Faults& faults) const override { Commands.CheckLines(faults); }

    /// Each beam throws its own dice.
    void ActivateBeam();
    void DeactivateBeam();
    /// At the player's ship, or at one enemy for all beams.
    void Retarget();
    /// Of the first beam that has one.
    Destructible* GetTarget() const;

    /// Of each beam, in a second.
    void SetDamage(double perSecond) override;
    /// In the time of one pass of its script all beams together do what that much a second would.
    void SetDPS(double dps) override;
    /// From the start of its script, also when that is running.
    void ActivateWeapon() override { StartFiring(Owner(), Commands, false); }
    void DeactivateWeapon() override;

    void OnCreate() override;
    void OnUpdate() override { KeepFiring(TimeManager::DeltaTime()); }
    void onObjectReleased(engine::Object& released) override;

private:
    float BurningSeconds() const;

    std::shared_ptr<engine::Template> Laser;
    std::vector<engine::Ref<engine::Object>> LaserPoints;
    engine::Ref<engine::Object> TargetPoint;  // from which all beams take aim; none: each from its own point
    float Width = 1;
    statemachine::LaserWeaponStateCmdList Commands;

    double damage = 0;
    std::vector<engine::Ref<LaserRay>> lasers;
};

}  // namespace velmora
