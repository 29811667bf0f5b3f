#pragma once

// Launches the ship's homing missiles: one for each tap, a stream of them after the missile-blast button, and
// a storm while the hyper drive runs. However many are asked for, they leave one by one.

#include <vector>

#include "combat/CritStats.h"
#include "combat/DamageContext.h"
#include "combat/Destructible.h"
#include "combat/visuals/ParticleList.h"
#include "engine/Template.h"

namespace velmora {

class MissileProjectile;

/// The level says whether the ship is in hyper drive.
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

    /// At that enemy, or at the nearest one. Nothing happens when the last one left just now.
    void Shoot(engine::Object* target = nullptr);

    /// For so many seconds. Cutscenes don't count.
    void StartAutoFire(float duration);
    void StopAutoFire();
    float AutoFireCounter() const { return autoFireCounter; }  // seconds left

    /// Follows the hyper drive by itself; this counts until the next frame.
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

    std::vector<engine::vec3> ControlPoints;  // where missiles turn after the launch, one after the other
    std::shared_ptr<engine::Template> Projectile;
    std::shared_ptr<engine::Template> BoostedProjectile;
    ParticleList launchParticles;

    CritStats crit;
    DamageContext damageContext{WeaponType::Missile};
    double damage = 10;
    bool boostActive = false;
    size_t lastControlPointIdx = 0;
    float shootCooldown = 0;
    // Each counts down to the next missile.
    bool missileStormActive = false;
    float missileStormBurstCounter = 0;
    bool instantMissileStormActive = false;
    float instantMissileStormBurstCounter = 0;
    bool autoFireActive = false;
    float autoFireBurstCounter = 0;
    float autoFireCounter = 0;
};

}  // namespace velmora
