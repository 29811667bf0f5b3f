#pragma once

// The health of everything that can be hit: the player's ship, enemies, bosses. All damage passes through
// AddDamage: boosts change it, the player's ship may dodge it, a shield absorbs its part, and the rest
// reduces the health until the object dies.
//
// Shots that are still flying reserve their damage here, so that the next gun doesn't waste a shot on an
// enemy that they will destroy anyway.

#include "combat/DamageContext.h"
#include "combat/IShield.h"
#include "core/ISanityCheck.h"
#include "core/pools/Prefetchable.h"
#include "engine/contacts/Collider.h"
#include "script/ScriptedObject.h"

namespace velmora {

/// The interface through which a shot damages its target.
class IDamageable {
public:
    virtual ~IDamageable() = default;
    /// reduceFutureDamage: the shot had reserved its damage with AddFutureDamage; this releases the
    /// reservation.
    virtual void AddDamage(double amount, DamageContext context, bool reduceFutureDamage, bool isCrit) = 0;
    /// How much of this damage the target would really take, including what its shield absorbs. The result
    /// can be too low for a target that has a shield and little health left.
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
        f(FIELDS(Regenerate, RegenerationInervall, RegenerationPercentage, DeferredCollider, BigHealthBar));
    }

    /// The player's ship, set by PlayerShip; null after the ship's death until the next one appears.
    static inline engine::Ref<Destructible> Player;

    engine::Event<Destructible&> ObjectReleased;
    engine::Event<Destructible&> Died;
    /// Raised just before a lethal hit counts. A listener can still prevent the death with SetInvincible.
    engine::Event<Destructible&> BeforeLethalDamage;
    engine::Event<IShield&, bool> ShieldStatusChanged;
    engine::Event<> DamageReceived;

    bool Regenerate = false;
    float RegenerationInervall = 1;    // seconds
    float RegenerationPercentage = 0;  // a fraction of the maximum health, each time
    bool BigHealthBar = false;

    // Being hit
    void AddDamage(double amount, DamageContext context, bool reduceFutureDamage, bool isCrit) override;
    double GetAppliedDamage(double amount, DamageContext context) const override;
    bool IsLethalDamage(double amount) const override;
    void SelfDestruct();
    /// Reserves the damage of a shot that is on its way. All reservations expire 2 seconds after the last
    /// one.
    void AddFutureDamage(double amount, DamageContext context);
    void ReduceFutureDamage(double amount);

    // Healing
    /// isContinous: called in every frame with a small amount, so the healing text shows the sum every 0.1 s.
    void AddHealth(double amount, bool isContinous);
    /// fraction: of the maximum health.
    void RestoreHealth(float fraction);

    void AddShield(IShield& shield);
    void RemoveShield();

    bool IsAlive() const { return alive; }
    /// False when the shots already on their way will destroy it.
    bool IsTargetable() const { return maxHealth > ReceivedDamage() && Owner().IsActive(); }
    double MaxHealth() const { return maxHealth; }
    float HealthPercentage() const override;
    double UnclampedHealth() const { return maxHealth - ReceivedDamage(); }
    /// Includes the reserved damage of shots that are still flying.
    double ReceivedDamage() const override { return damage + futureDamage; }
    bool IsInvincible() const { return isInvincible; }
    /// The collider that shots must touch: the shield's while there is one.
    engine::Collider* Collider() const;
    /// The point to aim at.
    engine::vec3 ColliderPosition() const;

    void SetMaxHealth(double health) { maxHealth = health; }
    /// Restores the damage that was taken in an earlier fight.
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

    engine::Ref<engine::Collider> DeferredCollider;  // another object's collider, used instead of colliderObj
    engine::Ref<engine::Collider> colliderObj;
    DamageReceiverType damageReceiverType = DamageReceiverType::Default;
    double maxHealth = 200;
    double damage = 0;  // taken so far; can exceed maxHealth after the last hit
    double futureDamage = 0;
    float timeSinceLastFutureDamage = 0;
    bool alive = true;
    bool isInvincible = false;
    // Beams damage and heal in every frame; the sums are shown as text ten times a second.
    double accumulatedDamage = 0;
    double accumulatedHealth = 0;
    bool containsAccumulatedCrit = false;
    float damageTimer = 0;
    engine::Ref<IShield> shield;
    float regenerationTimer = 0;
};

}  // namespace velmora
