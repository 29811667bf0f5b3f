#pragma once

// Fires rings of bullets around the ship, one bullet after the other.

#include "combat/abilities/Ability.h"

namespace velmora {

class BulletSwirl : public Ability {
public:
    void Fields(engine::FieldList& f);

    void SetAbilityValue(double value) override { damage = value; }
    double GetFinalAbilityValue(double) const override { return 0; }  // the screens show no figure

    void OnUpdate() override;

protected:
    void Begin() override;

private:
    void FireBullet();

    std::shared_ptr<engine::Template> Projectile;
    int32_t Rounds = 3;
    int32_t Bullets = 12;  // per round
    float BurstDelay = 0.05f;
    float Speed = 60;

    double damage = 0;
    float timeElapsed = 0;
    int32_t bulletCount = 0;
};

}  // namespace velmora
