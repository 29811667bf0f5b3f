#pragma once

// An enemy, from the moment a script takes it out of its pool until it is destroyed, pays its credits and
// returns. Its object also needs a Destructible; guns, a shield and explosions are optional. See
// assets/templates/enemies/Drone.

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "combat/Destructible.h"
#include "combat/enemies/EnemyShield.h"
#include "engine/animation/Animation.h"

namespace velmora {

class FadeableEnemy;
class WeaponAggregator;

class Enemy : public engine::Component,
              public IPoolingAware,
              public IPrefetchRequired,
              public ISanityCheck,
              public statemachine::IScriptedFighter {
public:
    using Needs = velmora::Destructible;

    void Fields(engine::FieldList& f) {
        f(FIELDS(RandomAnimation, Explosion, AdditionalExplosions, IsBoss, HealthFactor, CreditsFactor,
                 DamageFactor, EnemyShield));
    }

    bool IsBoss = false;
    // Multiply the sector's values for an enemy's health, credits and damage.
    double HealthFactor = 1;
    double CreditsFactor = 1;
    double DamageFactor = 1;

    velmora::Destructible& Destructible() const { return *destructibleComp; }
    engine::vec3 Position() const { return destructibleComp->ColliderPosition(); }
    engine::Collider* EnemyCollider() const { return destructibleComp->Collider(); }
    /// Units per second, smoothed over the last frames.
    engine::vec3 Speed() const { return speed; }
    bool IsSelectable() const { return destructibleComp->IsTargetable(); }
    /// Whether the player's guns may aim at it at all.
    bool IsPlayerTargetable() const { return isPlayerTargetable; }
    void SetPlayerTargetable(bool targetable) { isPlayerTargetable = targetable; }
    bool IsEliteBoss() const { return isEliteBoss; }
    void SetEliteBoss(bool elite) { isEliteBoss = elite; }

    void SetBaseHealth(double base) { destructibleComp->SetMaxHealth(HealthFactor * base); }
    /// Distributes the damage of one shot, or the damage per second, among the guns, or only among those with
    /// these identifiers.
    void DistributeDamage(double damage, const std::set<std::string>* weaponIds = nullptr);
    void DistributeDPS(double dps, const std::set<std::string>* weaponIds = nullptr);

    void ActivateShield();
    void DeactivateShield();

    void JoinFight(const statemachine::StateMachineContext& context) override;
    void FadeOut(engine::Callback<> callback) override;

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object& released) override;
    std::vector<PrefetchInfo> RequiredPrefetchables() const override;
    void Check(std::vector<std::string>& complaints) const override;

private:
    void OnDied();
    void OnDamageReceived();
    void BookKill();
    void Explode();
    void MeasureSpeed();

    engine::Ref<engine::Animation> RandomAnimation;  // plays its clips in random order
    std::shared_ptr<engine::Template> Explosion;
    std::vector<std::shared_ptr<engine::Template>> AdditionalExplosions;
    engine::Ref<velmora::EnemyShield> EnemyShield;

    engine::Ref<velmora::Destructible> destructibleComp;
    engine::Ref<WeaponAggregator> weapons;
    engine::Ref<FadeableEnemy> fadeableEnemy;
    std::vector<std::shared_ptr<engine::Template>> explosions;  // one is chosen at random
    bool lastPositionValid = false;
    engine::vec3 lastPosition{0};
    engine::vec3 speed{0};
    bool isPlayerTargetable = true;
    bool isEliteBoss = false;
};

}  // namespace velmora
