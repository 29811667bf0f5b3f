#pragma once

// The player's shields.

#include "combat/abilities/PlayerShield.h"
#include "combat/visuals/ParticleList.h"

namespace velmora {

class PlayerCapacityShield : public CapacityShield {
protected:
    void OnBroken() override { End(); }
};

/// When it breaks, it explodes and damages every enemy.
class PlayerEMPShield : public CapacityShield {
public:
    void Fields(engine::FieldList& f);

    void SetAbilityValue(double value) override;
    void OnUpdate() override;

protected:
    void Begin() override;
    void OnBroken() override;

private:
    void Explode();

    double DamageFactor = 1;
    float DamageDelay = 0;  // seconds after the shield has broken
    std::shared_ptr<engine::Template> OnHitExplosion;
    ParticleList explosionParticles;

    double damage = 0;
    DamageContext damageContext;
    float elapsedTime = 0;
    bool waitForExplosion = false;
    bool waitForDamage = false;
};

/// Absorbs all damage, but only for some seconds.
class PlayerTimeShield : public PlayerShield {
public:
    void Fields(engine::FieldList& f) { PlayerShield::Fields(f), f(FIELDS(Time)); }

    void SetAbilityValue(double value) override { capacityTime = GetFinalAbilityValue(value); }
    /// The duration in seconds.
    double GetFinalAbilityValue(double value) const override;
    float CapacityPercentage() const override;
    double UseCapacity(double) override { return 0; }
    double TestUseCapacity(double) const override { return 0; }
    void OnUpdate() override;

protected:
    void Begin() override;

private:
    float Time = 5;
    double capacityTime = 0;
    float timeElapsed = 0;
};

}  // namespace velmora
