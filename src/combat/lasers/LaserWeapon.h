#pragma once

// A gun with one laser beam for each of its LaserPoints. Its script aims the beams and switches them on and
// off:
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

    /// Each beam draws its own random number for a critical hit.
    void ActivateBeam();
    void DeactivateBeam();
    /// Turns all beams to the player's ship, or for the player's guns to one enemy.
    void Retarget();
    /// The target of the first beam that has one; null without any.
    Destructible* GetTarget() const;

    /// The damage of each beam per second.
    void SetDamage(double perSecond) override;
    /// The average of all beams together over one pass of the script, including the time in which they are
    /// off.
    void SetDPS(double dps) override;
    /// Starts the script from the beginning, even if it is running already.
    void ActivateWeapon() override { StartFiring(Owner(), Commands, false); }
    void DeactivateWeapon() override;

    void OnCreate() override;
    void OnUpdate() override { KeepFiring(TimeManager::DeltaTime()); }
    void onObjectReleased(engine::Object& released) override;

private:
    float BurningSeconds() const;

    std::shared_ptr<engine::Template> Laser;
    std::vector<engine::Ref<engine::Object>> LaserPoints;
    engine::Ref<engine::Object> TargetPoint;  // all beams aim from here; null: each from its own point
    float Width = 1;
    statemachine::LaserWeaponStateCmdList Commands;

    double damage = 0;
    std::vector<engine::Ref<LaserRay>> lasers;
};

}  // namespace velmora
