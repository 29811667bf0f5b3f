/*
 * Counts the damage that a target has taken up towards its maximum health, instead of counting
 * health down. Modify adapts the amounts of real hits, reservations and estimates alike, so that a
 * reservation and its later release can match. Once the sum reaches the maximum, the target dies,
 * and further hits change nothing until Reset makes it alive again. OnUpdate runs the clocks: it
 * drops stale reservations, shows the collected sums as text, and regenerates.
 */
#include "combat/Destructible.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "combat/FightHud.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"
#include "rules/BoostHelper.h"

namespace velmora {

REGISTER_COMPONENT(Destructible, Phase::Ships);

namespace {

constexpr float kFutureDamageLasts = 2;
constexpr float kTextInterval = 0.1f;

std::optional<BoostQueryType> ResistanceAgainst(WeaponType type) {
    switch (type) {
        case WeaponType::Projectile:
            return BoostQueryType::ProjectileResistance;
        case WeaponType::Laser:
            return BoostQueryType::LaserResistance;
        case WeaponType::Bomb:
            return BoostQueryType::ExplosionResistenace;
        case WeaponType::Missile:
            return BoostQueryType::MissileResistance;
        default:
            return {};
    }
}

/// Resistance boosts increase the value like any other boost; here the increase is subtracted from the damage
/// instead.
double Resist(double amount, double boosted) { return std::max(0.0, 2 * amount - boosted); }

}  // namespace

void Destructible::OnCreate() {
    colliderObj = Get<engine::Collider>();
    Reset();
}

void Destructible::Reset() {
    damage = futureDamage = accumulatedDamage = accumulatedHealth = 0;
    damageTimer = 0;
    containsAccumulatedCrit = false;
    alive = true;
    isInvincible = false;
    // EliteBoss is never chosen here, so SetDamageReceiverType has to be called again after each
    // Reset. The maximum health keeps its value.
    damageReceiverType = Owner().Layer() == engine::Layers::Id("Player") ? DamageReceiverType::Player
                                                                         : DamageReceiverType::Default;
}

// ---- being hit ----

double Destructible::Modify(double amount, DamageContext context) const {
    switch (damageReceiverType) {
        case DamageReceiverType::EliteBoss:
            return BoostHelper::CalculateBoostedValue(amount, BoostQueryType::EliteBossDamage);
        case DamageReceiverType::Player:
            return ModifyForPlayer(amount, context);
        default:
            return amount;
    }
}

double Destructible::ModifyForPlayer(double amount, DamageContext context) const {
    // The base value is 0, so any chance to dodge comes from boosts alone. With an evasion of 0.2,
    // a shot whose random number is 0.2 or less is dodged.
    const double evasion = BoostHelper::CalculateBoostedValue(0, BoostQueryType::Evasion);
    if (context.CheckRNG(static_cast<float>(evasion))) {
        if (FightHud::Current) FightHud::Current->AddDodgeText(ColliderPosition());
        return 0;
    }
    // For damage without a type there is no resistance: Resist gets 0, which doubles the damage.
    const auto resistance = ResistanceAgainst(context.DamageType);
    amount = Resist(amount, resistance ? BoostHelper::CalculateBoostedValue(amount, *resistance) : 0);
    // Works on what the first resistance has left. If 100 would be boosted to 130, 200 - 130 = 70
    // remain; if those 70 would be boosted to 84, 140 - 84 = 56 remain.
    if (context.DamageSource == DamageReceiverType::EliteBoss)
        amount =
            Resist(amount, BoostHelper::CalculateBoostedValue(amount, BoostQueryType::EliteBossResistance));
    return amount;
}

void Destructible::AddDamage(double amount, DamageContext context, bool reduceFutureDamage, bool isCrit) {
    amount = Modify(amount, context);
    // Comes before the checks below, so that a shot gives back its reservation even when the
    // target is already dead or invincible.
    if (reduceFutureDamage) ReduceFutureDamage(amount);
    if (!alive || isInvincible) return;
    if (IsLethalDamage(amount)) BeforeLethalDamage(*this);
    if (!alive || isInvincible) return;  // a listener has prevented it

    if (shield) amount = shield->UseCapacity(amount);
    // Something got through, so the shield is used up. A hit that is absorbed or dodged entirely
    // leaves it in place.
    if (amount > 0) RemoveShield();
    damage += amount;

    if (context.DamageType == WeaponType::Laser) {
        accumulatedDamage += amount;
        // A single critical hit marks the whole sum as critical until the sum is shown.
        containsAccumulatedCrit |= isCrit;
    } else if (amount > 0) {
        ShowDamage(amount, isCrit);
    }
    DamageReceived();
    // Checks alive again because a listener of DamageReceived may have dealt the final damage
    // itself; Died must not be raised twice.
    if (alive && damage >= maxHealth) Die(isCrit);
}

void Destructible::Die(bool isCrit) {
    // Shows what a beam has collected so far, even less than 1, since the object may not get
    // another update.
    const double shown = std::exchange(accumulatedDamage, 0);
    if (shown > 0) ShowDamage(shown, isCrit || containsAccumulatedCrit);
    containsAccumulatedCrit = false;
    // Set before Died is raised, so that listeners see a dead object and any damage they add to it
    // is ignored.
    alive = false;
    Died(*this);
    EndedByItself();
}

double Destructible::GetAppliedDamage(double amount, DamageContext context) const {
    amount = Modify(amount, context);
    const double passing = shield ? shield->TestUseCapacity(amount) : 0;
    // Without a shield this is the smaller of the damage and the health left: a hit of 50 on 10
    // health gives 10. With a shield that lets 20 of 50 through and 100 health left, it is
    // min(100, 70) - 20 = 50.
    return std::max(0.0, std::min(maxHealth - damage, amount + passing) - passing);
}

// Expects an amount that Modify has already changed, as AddDamage passes it. Damage that exactly
// equals the remaining health is lethal, as in AddDamage.
bool Destructible::IsLethalDamage(double amount) const {
    if (shield) amount = shield->TestUseCapacity(amount);
    return maxHealth <= amount + damage;
}

void Destructible::SelfDestruct() { AddDamage(maxHealth, WeaponType::SelfDestruct, false, false); }

void Destructible::AddFutureDamage(double amount, DamageContext context) {
    futureDamage += Modify(amount, context);
    timeSinceLastFutureDamage = 0;
}

// Stops at 0 because the reservation may have expired before its shot arrives.
void Destructible::ReduceFutureDamage(double amount) { futureDamage = std::max(0.0, futureDamage - amount); }

// ---- healing ----

void Destructible::AddHealth(double amount, bool isContinous) {
    damage = std::max(0.0, damage - amount);
    futureDamage = std::max(0.0, futureDamage - amount);
    // The texts show the full amount, even when less damage was left to heal.
    if (isContinous)
        accumulatedHealth += amount;
    else if (amount > 0 && FightHud::Current)
        FightHud::Current->AddHealText(ColliderPosition(), amount);
}

void Destructible::RestoreHealth(float fraction) {
    damage = std::max(0.0, damage - maxHealth * fraction);
    // Shots still on their way no longer count after this. A dead object stays dead, whatever the
    // fraction.
    futureDamage = 0;
}

// ---- shields ----

void Destructible::AddShield(IShield& added) {
    shield = &added;
    // Uses the maximum health of this moment, so SetMaxHealth has to come first. The event
    // follows, when the capacity is set.
    added.SetCapacityByHealth(maxHealth);
    ShieldStatusChanged(added, true);
}

void Destructible::RemoveShield() {
    // Cleared before the event, so that listeners already get the object's own collider from
    // Collider. A second call finds no shield and raises nothing.
    const engine::Ref<IShield> removed = std::exchange(shield, nullptr);
    if (removed) ShieldStatusChanged(*removed, false);
}

// ---- queries ----

float Destructible::HealthPercentage() const {
    // Negative when the last hit did more than was left: 250 damage at a maximum of 200 gives
    // -0.25. Reserved damage isn't included.
    return maxHealth > 0 ? static_cast<float>(1 - damage / maxHealth) : 0;
}

engine::Collider* Destructible::Collider() const {
    if (shield) return shield->GetCollider();
    return DeferredCollider ? DeferredCollider.Get() : colliderObj.Get();
}

engine::vec3 Destructible::ColliderPosition() const {
    // Unlike Collider, this ignores the shield.
    return DeferredCollider ? DeferredCollider->Owner().Position() : Owner().Position();
}

// ---- each frame ----

void Destructible::OnUpdate() {
    const float seconds = TimeManager::DeltaTime();
    timeSinceLastFutureDamage += seconds;
    if (timeSinceLastFutureDamage > kFutureDamageLasts && futureDamage > 0) {
        futureDamage = 0;
        timeSinceLastFutureDamage = 0;
    }
    damageTimer += seconds;
    if (damageTimer > kTextInterval) {
        // Keeps the remainder instead of starting at 0, so that the texts don't fall behind at
        // uneven frame rates.
        damageTimer -= kTextInterval;
        ShowCollected();
    }
    if (!Regenerate) return;
    regenerationTimer += seconds;
    if (regenerationTimer >= RegenerationInervall) {
        regenerationTimer -= RegenerationInervall;
        // Unlike AddHealth, this shows no text and leaves the reservations alone.
        damage = std::max(0.0, damage - maxHealth * RegenerationPercentage);
    }
}

void Destructible::ShowDamage(double amount, bool isCrit) const {
    if (FightHud::Current) FightHud::Current->AddDamageText(ColliderPosition(), amount, isCrit);
}

void Destructible::ShowCollected() {
    // Smaller sums wait for a later turn: a beam that does 0.4 per interval shows 1.2 at the
    // third.
    if (accumulatedDamage >= 1) {
        ShowDamage(std::exchange(accumulatedDamage, 0), containsAccumulatedCrit);
        containsAccumulatedCrit = false;
    }
    if (accumulatedHealth >= 1) {
        // The sum is cleared even without a HUD, so that no old healing appears when there is one
        // again.
        const double healed = std::exchange(accumulatedHealth, 0);
        if (FightHud::Current) FightHud::Current->AddHealText(ColliderPosition(), healed);
    }
}

void Destructible::Check(std::vector<std::string>& complaints) const {
    if (!Owner().GetInChildren<engine::Collider>(true))
        complaints.push_back("Destructible should have a Collider attached.");
    // With an interval of 0 the object would regenerate in every frame.
    if (Regenerate && RegenerationInervall <= 0)
        complaints.push_back("what regenerates needs a RegenerationInervall");
}

}  // namespace velmora
