#pragma once

// The health of whatever can be hit: the player's ship, enemies, bosses. All damage passes through AddDamage:
// boosts and the dice change it, a shield takes its part, and the rest hurts until the object dies.
//
// Shots that are still flying reserve their damage here. So the next gun finds out that this enemy is as good
// as dead, and fires at another one.

#include "combat/DamageContext.h"
#include "combat/IShield.h"
#include "core/ISanityCheck.h"
#include "core/pools/Prefetchable.h"
#include "engine/contacts/Collider.h"
#include "script/ScriptedObject.h"

namespace velmora {

/// What a hit needs to know of the thing that it hits.
class IDamageable {
public:
    virtual ~IDamageable() = default;
    /// A shot that reserved its damage gives it free here.
    virtual void AddDamage(double amount, DamageContext context, bool reduceFutureDamage, bool isCrit) = 0;
    /// How much of it would count, the shield's part included.
    virtual double GetAppliedDamage(double amount, DamageContext context) const = 0;
    virtual bool IsLethalDamage(double amount) const = 0;
};

class Destructible : public engine::Component,
                     public IDamageable,
                     public IPoolingAware,
                     public ISanityCheck,
                     public statemachine::IScriptedBody,
                     public statemachine::IScriptEnding {
public:
    using DamageReceiverType = velmora::DamageReceiverType;

    void Fields(engine::FieldList& f) {
        f("Regenerate", Regenerate);
        f("RegenerationInervall", RegenerationInervall);
        f("RegenerationPercentage", RegenerationPercentage);
        f("DeferredCollider", DeferredCollider);
        f("BigHealthBar", BigHealthBar);
    }

    /// The player's ship; none between two of them. Whoever launches it says so here.
    static inline engine::Ref<Destructible> Player;

    engine::Event<Destructible&> ObjectReleased;
    engine::Event<Destructible&> Died;
    /// The next hit would kill it. Whoever hears this can still make it invincible.
    engine::Event<Destructible&> BeforeLethalDamage;
    engine::Event<IShield&, bool> ShieldStatusChanged;
    engine::Event<> DamageReceived;

    bool Regenerate = false;
    float RegenerationInervall = 1;    // seconds
    float RegenerationPercentage = 0;  // of its whole health, each time
    bool BigHealthBar = false;

    // Being hit
    void AddDamage(double amount, DamageContext context, bool reduceFutureDamage, bool isCrit) override;
    double GetAppliedDamage(double amount, DamageContext context) const override;
    bool IsLethalDamage(double amount) const override;
    void SelfDestruct();
    /// Reserves what a shot will do when it arrives. It is forgotten 2 seconds after the last one.
    void AddFutureDamage(double amount, DamageContext context);
    void ReduceFutureDamage(double amount);

    // Healing
    /// What comes a little in each frame is continuous: its texts are collected.
    void AddHealth(double amount, bool isContinous);
    /// A part of its whole health.
    void RestoreHealth(float fraction);

    void AddShield(IShield& shield);
    void RemoveShield();

    bool IsAlive() const { return alive; }
    /// Worth a shot: what flies to it already won't kill it.
    bool IsTargetable() const { return maxHealth > ReceivedDamage() && Owner().IsActive(); }
    double MaxHealth() const { return maxHealth; }
    float HealthPercentage() const override;
    double UnclampedHealth() const { return maxHealth - ReceivedDamage(); }
    /// With what is still on its way.
    double ReceivedDamage() const override { return damage + futureDamage; }
    bool IsInvincible() const { return isInvincible; }
    /// What a shot has to touch.
    engine::Collider* Collider() const;
    /// Where to aim.
    engine::vec3 ColliderPosition() const;

    void SetMaxHealth(double health) { maxHealth = health; }
    /// From an earlier fight.
    void SetDamage(double taken) override {
        damage = taken;
        if (taken > 0) DamageReceived();
    }
    void SetInvincible(bool invincible) override { isInvincible = invincible; }
    void SetDamageReceiverType(DamageReceiverType type) { damageReceiverType = type; }

    void OnCreate() override;
    void OnUpdate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override { ObjectReleased(*this); }
    void Check(std::vector<std::string>& complaints) const override;

private:
    double Modify(double amount, DamageContext context) const;
    double ModifyForPlayer(double amount, DamageContext context) const;
    void Die(bool isCrit);
    void ShowDamage(double amount, bool isCrit) const;
    void ShowCollected();

    engine::Ref<engine::Collider> DeferredCollider;  // of another object that stands for this one
    engine::Ref<engine::Collider> colliderObj;
    DamageReceiverType damageReceiverType = DamageReceiverType::Default;
    double maxHealth = 200;
    double damage = 0;  // taken so far; the last hit can take more than there was
    double futureDamage = 0;
    float timeSinceLastFutureDamage = 0;
    bool alive = true;
    bool isInvincible = false;
    // Beams hurt and heal in every frame; their numbers are shown ten times a second.
    double accumulatedDamage = 0;
    double accumulatedHealth = 0;
    bool containsAccumulatedCrit = false;
    float damageTimer = 0;
    engine::Ref<IShield> shield;
    float regenerationTimer = 0;
};

}  // namespace velmora
