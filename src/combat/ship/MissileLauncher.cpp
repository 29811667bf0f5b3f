/*
 * Brings several triggers for missiles together in one place. OnUpdate counts the pauses of the
 * two storms and of the auto-fire, and calls Shoot whenever one has run out; a tap calls Shoot
 * directly. Shoot applies the common cooldown, chooses the target and announces the damage to it.
 * LaunchMissile then takes a missile from the pool, rolls for a critical hit and gives it its path
 * and target.
 */
#include "combat/ship/MissileLauncher.h"

#include "combat/enemies/EnemyManager.h"
#include "combat/projectiles/MissileProjectile.h"
#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "core/time/TimeManager.h"
#include "engine/Platform.h"
#include "rules/BoostHelper.h"

using engine::vec3;
using velmora::BoostHelper::CalculateBoostedValue;

namespace velmora {

REGISTER_COMPONENT(MissileLauncher, Phase::Ships);

namespace {

constexpr float kSpeed = 80;
constexpr float kShortestPause = 0.05f;
constexpr float kStormPause = 0.125f;
constexpr double kAutoFireRate = 4;  // missiles a second, before boosts

/// True when the counter has run out; adds the pause before the next missile. If Shoot refuses the missile,
/// since another one has just left, it isn't launched later.
bool IsDue(float& counter, float passed, float pause) {
    // The overshoot is kept, so the average rate doesn't depend on the frame rate. With a pause of
    // 0.125, a counter of 0.01 and a frame of 0.03 s, the counter falls to -0.02 and is set to
    // 0.105. A call reports one missile at most; after a long frame the counter stays negative and
    // the next calls catch up.
    counter -= passed;
    if (counter >= 0) return false;
    counter += pause;
    return true;
}

float AutoFirePause() {
    const double rate =
        CalculateBoostedValue(CalculateBoostedValue(kAutoFireRate, BoostQueryType::AutoTapMissileCount),
                              BoostQueryType::MissileMultiplicator);
    // A rate of 4 gives a pause of 0.25 s, a rate of 8 one of 0.125 s.
    return 1 / static_cast<float>(rate);
}

}  // namespace

void MissileLauncher::Fields(engine::FieldList& f) {
    crit.Fields(f);
    f(FIELDS(ControlPoints, Projectile, BoostedProjectile));
    f("LaunchParticles", launchParticles.all);
}

void MissileLauncher::Check(std::vector<std::string>& complaints) const {
    if (ControlPoints.empty()) complaints.push_back("\"ControlPoints\" must say where missiles fly first");
}

void MissileLauncher::StartAutoFire(float duration) {
    autoFireActive = true;
    // A new series replaces the time left of the old one and isn't added to it. The burst counter
    // of 0 makes the first missile due at the next update in which time passes.
    autoFireCounter = duration;
    autoFireBurstCounter = 0;
}

void MissileLauncher::StopAutoFire() {
    autoFireActive = false;
    autoFireCounter = 0;
}

void MissileLauncher::OnUpdate() {
    const float passed = TimeManager::DeltaTime();
    // Counted before the cutscene check, so a cutscene doesn't hold up the cooldown, while the
    // counters below stand still.
    shootCooldown -= passed;
    missileStormActive = HyperDrive::Current && HyperDrive::Current->Active();
    if (TimeManager::CutsceneActive()) return;

    if (missileStormActive && IsDue(missileStormBurstCounter, passed, kStormPause)) Shoot();
    if (instantMissileStormActive && IsDue(instantMissileStormBurstCounter, passed, kStormPause)) Shoot();
    if (!autoFireActive) return;
    autoFireCounter -= passed;
    // The time is reduced first but checked last, so a missile that is due in the final frame
    // still leaves.
    if (IsDue(autoFireBurstCounter, passed, AutoFirePause())) Shoot();
    if (autoFireCounter < 0) autoFireActive = false;
}

void MissileLauncher::Shoot(engine::Object* target) {
    if (shootCooldown > 0) return;
    shootCooldown = kShortestPause;
    // Must come before the context is used, so that the announced damage and the missile share the
    // same one.
    damageContext.UpdateRNG();
    if (!target) {
        Enemy* nearest = EnemyManager::Instance().GetNearestEnemy(Owner().Position());
        if (nearest) target = &nearest->Owner();
    }
    // A target in which no Destructible is found counts as none, and the missile flies without a
    // goal.
    auto* enemy = target ? target->GetInChildren<Destructible>() : nullptr;
    if (enemy) enemy->AddFutureDamage(damage, damageContext);
    LaunchMissile(enemy);
}

void MissileLauncher::LaunchMissile(Destructible* target) {
    const bool isBoosted = missileStormActive || instantMissileStormActive || boostActive;
    auto* missile = PooledObjectManager::Instance().GetObject<MissileProjectile>(
        isBoosted ? BoostedProjectile : Projectile, Owner().Position());
    if (!missile) return;
    const CritStats::Hit hit = crit.Roll(damage);
    missile->SetDamage(hit.damage, hit.isCrit);
    missile->SetSpeed(kSpeed);
    missile->SetDamageContext(damageContext);
    SetStartPath(*missile, target != nullptr);
    if (target) missile->SetTarget(*target, false);
    launchParticles.Play();
}

/// The missile flies out of the launcher and around the ship. Without an enemy it goes on straight ahead, or
/// during a missile storm to a random point in front of the ship.
void MissileLauncher::SetStartPath(MissileProjectile& missile, bool hasTarget) {
    const vec3 turn = ControlPoints.empty() ? vec3(0, 0, 1) : ControlPoints[lastControlPointIdx];
    // Wraps around: three points are used in the order 0, 1, 2, 0. Without points the index stays
    // 0 and is never used for access.
    lastControlPointIdx = lastControlPointIdx + 1 < ControlPoints.size() ? lastControlPointIdx + 1 : 0;

    const auto place = [this](const vec3& local) { return Owner().Position() + Owner().Rotation() * local; };
    const vec3 start = place({0, 0, 0}), first = place(turn), ahead = place(turn + vec3(0, 0, 10));
    // The path can end at the first point, because LaunchMissile sets the target right afterwards.
    if (hasTarget) return missile.SetStartPath({start, first});
    if (!missileStormActive) return missile.SetStartPath({start, first, ahead});
    const float x = engine::TheRandom().Float(-25, 25);
    // The last point lies 20 to 50 units in front of the ship and up to 25 to either side.
    missile.SetStartPath({start, first, ahead, place({x, 0, engine::TheRandom().Float(20, 50)})});
}

}  // namespace velmora
