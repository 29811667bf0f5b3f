#pragma once

// Launches the ship's homing missiles: one for each tap, a series after the missile-blast button, and a storm
// while the hyper drive runs. There is a short minimum pause between two missiles, whatever triggers them.

#include <vector>

#include "combat/CritStats.h"
#include "combat/DamageContext.h"
#include "combat/Destructible.h"
#include "combat/visuals/ParticleList.h"
#include "engine/Template.h"

namespace velmora {

class MissileProjectile;

/// Whether the ship is in hyper drive. The level implements it.
class HyperDrive {
public:
    virtual ~HyperDrive() = default;
    static inline engine::Ref<HyperDrive> Current;
    virtual bool Active() const = 0;
};

class MissileLauncher : public engine::Component, public ISanityCheck {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;

    /// Launches a missile at the target, or at the nearest enemy. Does nothing within 0.05 s of the last
    /// launch.
    void Shoot(engine::Object* target = nullptr);

    /// Launches missiles for so many seconds. Cutscenes interrupt the countdown.
    void StartAutoFire(float duration);
    void StopAutoFire();
    float AutoFireCounter() const { return autoFireCounter; }  // seconds left

    /// Lasts only until the next frame, when OnUpdate sets the storm by the hyper drive's state again.
    void StartMissileStorm() { missileStormActive = true; }
    void StopMissileStorm() { missileStormActive = false; }
    void StartInstantMissileStorm() { instantMissileStormActive = true; }
    void StopInstantMissileStorm() { instantMissileStormActive = false; }

    void SetDamge(double newDamage) { damage = newDamage; }
    void SetBoostActive(bool active) { boostActive = active; }
    void SetCritStats(double chance, double factor) { crit.Override(chance, factor); }
    double GetDefaultCritChance() const { return crit.BaseCritChance; }
    double GetDefaultCritFactor() const { return crit.BaseCritFactor; }

    void OnUpdate() override;

private:
    void LaunchMissile(Destructible* target);
    void SetStartPath(MissileProjectile& missile, bool hasTarget);

    std::vector<engine::vec3> ControlPoints;  // where missiles turn after the launch, used in turn
    std::shared_ptr<engine::Template> Projectile;
    std::shared_ptr<engine::Template> BoostedProjectile;
    ParticleList launchParticles;

    CritStats crit;
    DamageContext damageContext{WeaponType::Missile};
    double damage = 10;
    bool boostActive = false;
    size_t lastControlPointIdx = 0;
    float shootCooldown = 0;
    // The burst counters hold the seconds until the next missile.
    bool missileStormActive = false;
    float missileStormBurstCounter = 0;
    bool instantMissileStormActive = false;
    float instantMissileStormBurstCounter = 0;
    bool autoFireActive = false;
    float autoFireBurstCounter = 0;
    float autoFireCounter = 0;
};

}  // namespace velmora
