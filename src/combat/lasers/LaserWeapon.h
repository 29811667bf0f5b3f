#pragma once

// A gun that burns: one beam from each of its points. Its script aims the beams and switches them on and off:
//
//     "Commands": [ { "Label": "again" }, { "LaserBeam": "Retarget" }, { "LaserBeam": "Activate" },
//                   { "Wait": 2 }, { "LaserBeam": "Deactivate" }, { "Wait": 1.5 }, { "Jump": "again" } ]

#include <vector>

#include "combat/lasers/LaserRay.h"
#include "combat/weapons/ScriptedWeapon.h"

namespace velmora {

class LaserWeapon : public ScriptedWeapon, public ISanityCheck {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;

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
    void ActivateWeapon() override { StartScript(false); }
    void DeactivateWeapon() override;

    void OnCreate() override;

protected:
    const statemachine::StateCmdList& Script() const override { return Commands; }
    TimeManager::Clock ScriptClock() const override { return TimeManager::Clock::Default; }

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
