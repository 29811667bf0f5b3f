/*
 * Turns the drone towards a random enemy and keeps its beam on until that enemy dies, is
 * deactivated or leaves the view, then pauses and goes on with another. OnUpdate does nothing
 * before Activate.
 */
#include "combat/abilities/Drone.h"

#include "combat/enemies/EnemyManager.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"

namespace velmora {

REGISTER_COMPONENT(Drone, Phase::Ships);

namespace {

constexpr float kTurningSpeed = 60;
constexpr float kPause = 0.5f;

}  // namespace

void Drone::Reset() {
    active = isBurning = false;
    waitTimer = 0;
}

void Drone::Activate() {
    active = true;
    weapon->ActivateWeapon();
}

void Drone::OnUpdate() {
    if (!active) return;
    const float seconds = TimeManager::DeltaTime();
    if (!isBurning && waitTimer > 0) waitTimer -= seconds;
    if (target && !SeesTarget()) LoseTarget();
    // A lost target can be replaced in the same frame. The drone then turns towards the new one
    // during the pause, with its beam still off.
    if (!target) FindTarget();
    if (!target) return;

    if (!isBurning && waitTimer <= 0) {
        isBurning = true;
        weapon->ActivateBeam();
    }
    const engine::vec3 way = target->ColliderPosition() - Owner().Position();
    // Limits the turn: a frame of 0.02 seconds allows at most 1.2 degrees.
    Owner().SetRotation(
        engine::RotateTowards(Owner().Rotation(), engine::LookRotation(way), kTurningSpeed * seconds));
}

bool Drone::SeesTarget() {
    const engine::Camera* view = camera.Main();
    // Without a main camera, visibility isn't required.
    return target->Owner().IsActive() && target->IsAlive() &&
           (!view || util::GameUtil::IsVisible(*view, target->ColliderPosition()));
}

void Drone::FindTarget() {
    Enemy* enemy = EnemyManager::Instance().GetRandomEnemy();
    if (!enemy || !enemy->Destructible().IsAlive()) return;
    target = &enemy->Destructible();
    target->Died.Add<&Drone::OnTargetDied>(this);
}

void Drone::OnTargetDied(Destructible& died) {
    if (target == &died) LoseTarget();
}

void Drone::LoseTarget() {
    ForgetTarget();
    weapon->DeactivateBeam();
    isBurning = false;
    waitTimer = kPause;
}

void Drone::ForgetTarget() {
    // A target can be lost while it is alive, so the listener must be removed here, before the
    // pointer is cleared.
    if (target) target->Died.Remove<&Drone::OnTargetDied>(this);
    target = nullptr;
}

}  // namespace velmora
