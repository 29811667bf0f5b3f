/*
 * Alternates a beam between pulse and pause for as long as its state isn't Inactive. OnUpdate
 * drives everything with one timer for both phases, and StartPulse and EndPulse each add the
 * length of the phase they begin. The damage rolled in StartPulse stays in use until the light has
 * faded, even after EndPulse.
 */
#include "combat/abilities/IonStormLaserRay.h"

#include "combat/enemies/EnemyManager.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(IonStormLaserRay, Phase::Projectiles);

void IonStormLaserRay::Fields(engine::FieldList& f) {
    LaserBeam::Fields(f);
    f("Width", width);
    f(FIELDS(offset, BeamTime, Pause, Mode));
}

void IonStormLaserRay::Reset() {
    LaserBeam::Reset();
    timer = offset;
    isPulse = false;
    state = State::Inactive;
}

void IonStormLaserRay::onObjectReleased(engine::Object& released) {
    LaserBeam::onObjectReleased(released);
    crit.ClearOverride();
}

void IonStormLaserRay::OnUpdate() {
    if (state == State::Inactive) return;
    if (Mode == TargetMode::Retarget && !Target()) FindTarget();

    const float seconds = TimeManager::DeltaTime();
    if (AdvanceLight(seconds) && !isPulse && state == State::PendingShutdown) state = State::Inactive;
    timer -= seconds;
    if (timer < 0) isPulse ? EndPulse() : StartPulse();

    if (BeamActive())
        Burn("Enemy", [&](Destructible& hit) {
            // The rolled damage is per second, so each frame deals its share: 200 a second over
            // 0.02 seconds is 4.
            hit.AddDamage(perSecond.damage * seconds, damageContext, false, perSecond.isCrit);
        });
    FollowTarget(kTurningSpeed * seconds);
}

void IonStormLaserRay::FollowTarget(float degrees) {
    if (const Destructible* target = Target()) Aim(Owner().Position(), target->ColliderPosition(), degrees);
}

void IonStormLaserRay::StartPulse() {
    // Added rather than assigned, so that the overshoot isn't lost: from -0.02, a BeamTime of 1
    // leaves 0.98 seconds, and the rhythm doesn't drift with the frame rate.
    timer += BeamTime;
    isPulse = true;
    if (Mode != TargetMode::Static) FindTarget();
    // A limit of 360 degrees lets the beam face its new target at once; OnUpdate then follows it
    // only at kTurningSpeed.
    FollowTarget(360);
    perSecond = crit.Roll(damage);
    damageContext = DamageContext::OfPlayer(WeaponType::Laser);
    FadeIn();
}

void IonStormLaserRay::EndPulse() {
    timer += Pause;
    isPulse = false;
    FadeOut();
}

void IonStormLaserRay::FindTarget() {
    Enemy* enemy = EnemyManager::Instance().GetEnemyWithMostHealth();
    SetTarget(enemy ? &enemy->Destructible() : nullptr);
}

}  // namespace velmora
