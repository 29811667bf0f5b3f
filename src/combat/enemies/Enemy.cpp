/*
 * Runs an enemy through repeated lives in a pool. OnCreate finds the components once, Reset clears
 * the last life and lists the enemy with EnemyManager, and JoinFight gives it the health and
 * damage of its sector. OnDied books the kill, explodes and releases the object, while FadeOut
 * releases it without reward or explosion. On release, onObjectReleased takes the enemy off the
 * lists again.
 */
#include "combat/enemies/Enemy.h"

#include "combat/FightHud.h"
#include "combat/enemies/BossContext.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/enemies/FadeableEnemy.h"
#include "combat/weapons/WeaponAggregator.h"
#include "core/Phase.h"
#include "core/events/EventBus.h"
#include "core/events/GameEvents.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "rules/FightBookings.h"
#include "rules/GameProgressManager.h"
#include "rules/SectorBalancing.h"
#include "script/StateMachineContext.h"

namespace velmora {

REGISTER_COMPONENT(Enemy, Phase::Ships);

void Enemy::OnCreate() {
    destructibleComp = Get<velmora::Destructible>();
    weapons = Get<WeaponAggregator>();
    fadeableEnemy = Get<FadeableEnemy>();
    // FadeOut uses this component without a null check, so an enemy whose template has none gets
    // one here.
    if (!fadeableEnemy) fadeableEnemy = &Owner().Add<FadeableEnemy>();
    if (Explosion) explosions.push_back(Explosion);
    for (const auto& another : AdditionalExplosions)
        if (another) explosions.push_back(another);
}

void Enemy::Reset() {
    // Without this, the first measurement would take the jump from the place of the last life for
    // movement.
    lastPositionValid = false;
    speed = {};
    isPlayerTargetable = true;
    EnemyManager::Instance().AddEnemy(*this);
    Listen<&Enemy::OnDied>(destructibleComp->Died);
    Listen<&Enemy::OnDamageReceived>(destructibleComp->DamageReceived);
    DeactivateShield();
    if (RandomAnimation) RandomAnimation->Stop();
    if (IsBoss) BossContext::Instance().AddEnemy(*this);
}

void Enemy::onObjectReleased(engine::Object&) {
    if (IsBoss) BossContext::Instance().RemoveEnemy(*this);
    EnemyManager::Instance().RemoveEnemy(*this);
}

std::vector<PrefetchInfo> Enemy::RequiredPrefetchables() const { return {{Explosion, 1}}; }

// ---- joining and leaving the fight ----

void Enemy::JoinFight(const statemachine::StateMachineContext& context) {
    const auto& balancing = balancing::SectorBalancing::Instance();
    isEliteBoss = context.IsEliteBoss();
    // A boss group takes its health from the boss sector and a damage per second for the listed
    // weapons; others use the current sector and a damage per shot for all guns. HealthFactor
    // applies to either: 1.5 on a base of 200 gives 300.
    if (context.IsBossGroup()) {
        SetBaseHealth(balancing.GetBossHealth(statemachine::BossSector()));
        DistributeDPS(context.BossDps(), &context.BossWeapons());
        if (isEliteBoss) destructibleComp->SetDamageReceiverType(DamageReceiverType::EliteBoss);
    } else {
        const int sector = GameProgressManager::Instance().CurrentSector();
        SetBaseHealth(balancing.GetEnemyHealth(sector));
        DistributeDamage(balancing.GetEnemyDamage(sector));
    }
    if (FightHud::Current) FightHud::Current->AddEnemyHealthBar(*this);
    OnDamageReceived();  // listeners may still have the health of the last boss
}

void Enemy::FadeOut(engine::Callback<> callback) {
    // Leaves the list at once, so that the guns don't pick an enemy that is fading. The removal on
    // release then finds nothing to do.
    EnemyManager::Instance().RemoveEnemy(*this);
    fadeableEnemy->FadeOut(engine::Callback<>::Do(this, [this, callback] {
        callback();
        PooledObjectManager::Instance().ReleaseObject(Owner());
    }));
}

void Enemy::DistributeDamage(double damage, const std::set<std::string>* weaponIds) {
    if (weapons) weapons->DistributeDamage(DamageFactor * damage, weaponIds);
}

void Enemy::DistributeDPS(double dps, const std::set<std::string>* weaponIds) {
    if (weapons) weapons->DistributeDPS(DamageFactor * dps, weaponIds);
}

// ---- the shield ----

void Enemy::ActivateShield() {
    if (!EnemyShield) return;
    EnemyShield->Owner().SetActive(true);
    destructibleComp->AddShield(*EnemyShield);
    // The same shield can be activated many times; clearing first leaves one handler instead of
    // adding another each time.
    EnemyShield->CapycityEnded.Clear();
    EnemyShield->CapycityEnded.Add<&Enemy::DeactivateShield>(this);
}

void Enemy::DeactivateShield() {
    if (EnemyShield) EnemyShield->Owner().SetActive(false);
    destructibleComp->RemoveShield();
}

// ---- being hit ----

void Enemy::OnDamageReceived() {
    if (IsBoss)
        EventBus::Instance().Send(eventbus::BossHealthChangedEvent{destructibleComp->HealthPercentage()});
}

void Enemy::OnDied() {
    // The release comes last, because the credit text and the explosion still need the object's
    // position.
    BookKill();
    Explode();
    PooledObjectManager::Instance().ReleaseObject(Owner());
}

void Enemy::BookKill() {
    const auto credits = FightBookings::Kill(1, FightBookings::KillContext::Default, CreditsFactor);
    if (credits && FightHud::Current) FightHud::Current->AddCreditText(Owner().Position(), *credits);
}

void Enemy::Explode() {
    if (explosions.empty()) return;
    const auto& explosion = engine::TheRandom().OneOf(explosions);
    PooledObjectManager::Instance().GetObject(explosion, Position(), Owner().Rotation());
}

// ---- each frame ----

void Enemy::OnUpdate() {
    MeasureSpeed();
    if (RandomAnimation && !RandomAnimation->IsPlaying()) RandomAnimation->PlayAny();
}

void Enemy::MeasureSpeed() {
    const engine::vec3 position = Owner().Position();
    const float seconds = engine::World::Current().FrameTime();
    // Averages the old speed with the new measurement: from rest, a steady 10 units per second
    // gives 5, 7.5, 8.75. A frame without time is skipped, as it would divide by zero.
    if (lastPositionValid && seconds > 0 && IsSelectable())
        speed = (speed + (position - lastPosition) / seconds) * 0.5f;
    lastPosition = position;
    lastPositionValid = true;
}

void Enemy::Check(std::vector<std::string>& complaints) const {
    // LaserRay looks for enemies on this layer, so its beams would miss a collider on another one.
    if (Owner().Layer() != engine::Layers::Id("Enemy"))
        complaints.push_back("Enemy Component should have Layer 'Enemy'.");
}

}  // namespace velmora
