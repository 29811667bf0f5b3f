/*
 * Drives a damaging beam from Inactive through PendingActive, while it fades in, to Active, and
 * back through PendingShutdown, while it fades out. Activate and Deactivate start the fades, and
 * OnFadeEnded moves on when AdvanceLight reports the end of one. OnUpdate burns along the current
 * direction first and turns the beam afterwards.
 */
#include "combat/lasers/LaserRay.h"

#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(LaserRay, Phase::Projectiles);

void LaserRay::Fields(engine::FieldList& f) {
    LaserBeam::Fields(f);
    f("Particles", particles.all);
    f(FIELDS(IsVampire, HealthFactor));
}

void LaserRay::Reset() {
    LaserBeam::Reset();
    state = State::Inactive;
    scheduledDeactivate = false;
}

void LaserRay::onObjectReleased(engine::Object& released) {
    LaserBeam::onObjectReleased(released);
    isCrit = false;
}

void LaserRay::Activate() {
    damageContext.Aim(Owner());
    scheduledDeactivate = false;
    state = State::PendingActive;
    FadeIn();
    particles.Play();
    // The full circle lets the beam face its target at once; in OnUpdate, kTurningSpeed limits the
    // turn.
    FollowTarget(360);
}

void LaserRay::Deactivate() {
    // A beam that is still fading in stops doing damage but finishes that fade; OnFadeEnded then
    // calls this method again.
    if (state == State::PendingActive) scheduledDeactivate = true;
    if (state != State::Active) return;
    state = State::PendingShutdown;
    FadeOut();
    particles.Stop();
}

void LaserRay::OnFadeEnded() {
    if (state == State::PendingShutdown) {
        state = State::Inactive;
    } else if (state == State::PendingActive) {
        state = State::Active;
        if (std::exchange(scheduledDeactivate, false)) Deactivate();
    }
}

void LaserRay::TurnTo(Destructible& newTarget) {
    SetTarget(&newTarget);
    Aim(AimOrigin(), newTarget.Owner().Position());
}

engine::vec3 LaserRay::AimOrigin() const { return (targetPoint ? *targetPoint : Owner()).Position(); }

void LaserRay::OnUpdate() {
    if (state == State::Inactive) return;
    const float seconds =
        targetType == LaserTargetType::Player ? TimeManager::NonPlayerDeltaTime() : TimeManager::DeltaTime();
    if (AdvanceLight(seconds)) OnFadeEnded();
    const bool doesDamage = state == State::Active || (state == State::PendingActive && !scheduledDeactivate);
    if (doesDamage) Burn(seconds);
    if (targetMode == TargetMode::Follow) FollowTarget(kTurningSpeed * seconds);
}

void LaserRay::FollowTarget(float degrees) {
    // A beam against the player ignores the target set by TurnTo.
    const Destructible* target =
        targetType == LaserTargetType::Player ? Destructible::Player.Get() : Target();
    if (target) Aim(AimOrigin(), target->ColliderPosition(), degrees);
}

void LaserRay::Burn(float seconds) {
    LaserBeam::Burn(targetType == LaserTargetType::Player ? "Player" : "Enemy", [&](Destructible& hit) {
        // The damage is per second: 50 over a frame of 0.02 seconds deals 1, and with a
        // HealthFactor of 0.1 a vampire beam heals 0.1 for each collider hit.
        hit.AddDamage(damage * seconds, damageContext, false, isCrit);
        if (IsVampire && Destructible::Player)
            Destructible::Player->AddHealth(damage * seconds * HealthFactor, true);
    });
}

}  // namespace velmora
