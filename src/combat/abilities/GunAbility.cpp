/*
 * Starts abilities that carry their own gun and scales that gun's damage by the boosts.
 * SetAbilityValue sends a raw value through GetFinalAbilityValue to the gun's DPS, while Begin
 * fixes the ability to the ship and sets the gun going. The subclasses decide which boost counts,
 * whether it applies at all, and what happens just before or after the gun starts.
 */
#include "combat/abilities/GunAbility.h"

#include "combat/weapons/ProjectileWeapon.h"
#include "core/Phase.h"
#include "core/conditions/LevelConditions.h"
#include "rules/BoostHelper.h"
#include "script/commands/JumpCmd.h"

using velmora::BoostHelper::CalculateBoostedValue;

namespace velmora {

REGISTER_COMPONENT(LaserWeaponAbility, Phase::Ships);
REGISTER_COMPONENT(ProjectileWeaponAbility, Phase::Ships);
REGISTER_COMPONENT(Projectile_GattlingGun, Phase::Ships);
REGISTER_COMPONENT(Projectile_Vampire, Phase::Ships);

double GunAbility::GetFinalAbilityValue(double value) const {
    return CalculateBoostedValue(factor * value, DamageQuery());
}

void GunAbility::Begin() {
    AttachToShip();
    // Listens before the gun is activated, so that even a script that ends at once is heard. For a
    // gun without a FiringScript, nothing is connected to Complete here.
    if (auto* script = weapon->Get<FiringScript>())
        Listen<&GunAbility::Complete>(script->StateMachineCompleted);
    weapon->ActivateWeapon();
}

void PlainGunAbility::OnCreate() { isPlayerWeapon = Owner().Layer() == engine::Layers::Id("Player"); }

// The factor counts in both cases: with a factor of 2 and a value of 50, a gun outside the Player
// layer gets 100, and a player's gun gets 100 plus boosts.
double PlainGunAbility::GetFinalAbilityValue(double value) const {
    return isPlayerWeapon ? GunAbility::GetFinalAbilityValue(value) : factor * value;
}

BoostQueryType ProjectileWeaponAbility::DamageQuery() const {
    if (Type == WeaponType::Bomb) return BoostQueryType::BombDamage;
    if (Type == WeaponType::Laser) return BoostQueryType::LaserAbilityDamage;
    return BoostQueryType::ProjectileAbilityDamage;
}

// ---- the gatling gun ----

void Projectile_GattlingGun::Fields(engine::FieldList& f) {
    GunAbility::Fields(f);
    f(FIELDS(LoopVariable, LoopCount));
}

void Projectile_GattlingGun::Begin() {
    // Computed from LoopCount rather than from the counter's present value, so that starting again
    // doesn't boost an already boosted number. It must be written before GunAbility::Begin starts
    // the gun.
    const double rounds = CalculateBoostedValue(LoopCount, BoostQueryType::GattlingGunDuration);
    for (const auto* jump : weapon->Get<ProjectileWeapon>()->Commands.GetCommands<statemachine::JumpCmd>())
        for (const auto& condition : jump->Condition->Conditions)
            if (auto* counter = dynamic_cast<ContextVariableCondition*>(condition.get());
                counter && counter->VariableName == LoopVariable)
                counter->Value = rounds;
    GunAbility::Begin();
}

// ---- the vampire ----

void Projectile_Vampire::Fields(engine::FieldList& f) {
    GunAbility::Fields(f);
    f("DamageFactor", factor);
    f("Particles", particles.all);
}

void Projectile_Vampire::Begin() {
    GunAbility::Begin();
    particles.Play();
}

void Projectile_Vampire::onObjectReleased(engine::Object& released) {
    particles.StopAndClear();
    GunAbility::onObjectReleased(released);
}

}  // namespace velmora
