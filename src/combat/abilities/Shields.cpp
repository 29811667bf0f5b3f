/*
 * Runs the shield that explodes when it breaks and the one that lasts for a set time. The first
 * goes from UseCapacity to OnBroken, which starts two waits that OnUpdate then checks: one for the
 * damage, one for the end of the particles. The second ignores the damage it takes and only
 * compares its clock with capacityTime.
 */
#include "combat/abilities/Shields.h"

#include "combat/enemies/EnemyManager.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"
#include "engine/Log.h"
#include "rules/BoostHelper.h"

using velmora::BoostHelper::CalculateBoostedValue;

namespace velmora {

REGISTER_COMPONENT(PlayerCapacityShield, Phase::Ships);
REGISTER_COMPONENT(PlayerEMPShield, Phase::Ships);
REGISTER_COMPONENT(PlayerTimeShield, Phase::Ships);

// ---- PlayerEMPShield ----

void PlayerEMPShield::Fields(engine::FieldList& f) {
    CapacityShield::Fields(f);
    crit.Fields(f);
    f(FIELDS(DamageFactor, DamageDelay, OnHitExplosion));
    f("ExplosionParticles", explosionParticles.all);
}

void PlayerEMPShield::SetAbilityValue(double value) {
    CapacityShield::SetAbilityValue(value);
    // Starts from the raw value with a factor and boost of its own, so a boost to the capacity
    // doesn't change the explosion.
    damage = CalculateBoostedValue(DamageFactor * value, BoostQueryType::BombDamage);
}

void PlayerEMPShield::Begin() {
    CapacityShield::Begin();
    damageContext = DamageContext::OfPlayer(WeaponType::Bomb);
    elapsedTime = 0;
    waitForExplosion = waitForDamage = false;
}

/// Hides the bubble, which no longer absorbs damage. The object stays until its explosion has ended.
void PlayerEMPShield::OnBroken() {
    ShowBubble(false);
    explosionParticles.Play();
    waitForExplosion = waitForDamage = true;
}

void PlayerEMPShield::OnUpdate() {
    if (waitForDamage) {
        // Counts only while the damage is pending, so DamageDelay runs from the moment the shield
        // breaks. As this comes before the check for End, damage that falls due in the same frame
        // is still dealt.
        elapsedTime += TimeManager::DeltaTime();
        if (elapsedTime >= DamageDelay) Explode();
    }
    if (waitForExplosion && !explosionParticles.IsPlaying()) End();
}

void PlayerEMPShield::Explode() {
    // Cleared so that the enemies are struck once and not again in each later frame.
    waitForDamage = false;
    engine::LogInfo("Damage is: " + std::to_string(damage));
    for (Enemy* enemy : EnemyManager::Instance().GetAll())
        Strike(*enemy, damage, damageContext, OnHitExplosion);
}

// ---- PlayerTimeShield ----

double PlayerTimeShield::GetFinalAbilityValue(double) const {
    // The value passed in plays no part: the duration depends on Time and its boost alone.
    return CalculateBoostedValue(Time, BoostQueryType::DeflectDuration);
}

float PlayerTimeShield::CapacityPercentage() const {
    // The share of time left: after 2 of 5 seconds it is 1 - 0.4 = 0.6. A duration of 0 gives 0
    // instead of a division by zero.
    return capacityTime > 0 ? 1 - static_cast<float>(timeElapsed / capacityTime) : 0;
}

void PlayerTimeShield::Begin() {
    PlayerShield::Begin();
    timeElapsed = 0;
}

void PlayerTimeShield::OnUpdate() {
    timeElapsed += TimeManager::DeltaTime();
    if (timeElapsed < capacityTime) return;
    CapacityUsed(*this);
    PlayEndSound();
    End();
}

}  // namespace velmora
