#pragma once

// The base of all bombs of the player. At each time in DamageDelay, a bomb puts all enemies into a queue and
// then hits one per frame, so that a full screen explodes enemy by enemy. It ends when the queue is empty and
// its effect has played to the end.

#include <vector>

#include "combat/abilities/Ability.h"
#include "combat/enemies/Enemy.h"
#include "core/ISanityCheck.h"

namespace velmora {

class Bomb : public Ability, public ISanityCheck {
public:
    void Fields(engine::FieldList& f);
    void Check(std::vector<std::string>& complaints) const override;

    void SetAbilityValue(double value) override { damage = GetFinalAbilityValue(value); }
    /// The damage of one hit.
    double GetFinalAbilityValue(double value) const override;

    void OnCreate() override { StopEffect(); }
    void OnUpdate() override;
    void onObjectReleased(engine::Object& released) override;

protected:
    void Begin() override;
    virtual WeaponType DamageType() const { return WeaponType::Bomb; }

    virtual void PlayEffect() = 0;
    virtual bool IsEffectPlaying() const = 0;
    /// Immediately, without fading.
    virtual void StopEffect() = 0;

private:
    void HitNext();
    void QueueEnemies();

    double DamageFactor = 1;
    std::vector<float> DamageDelay;  // seconds from the start, one for each blast
    std::shared_ptr<engine::Template> OnHitExplosion;

    double damage = 0;
    DamageContext damageContext;
    float elapsedTime = 0;
    size_t damageIdx = 0;  // the next blast
    std::vector<engine::Ref<Enemy>> killQueue;
};

}  // namespace velmora
