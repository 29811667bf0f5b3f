/*
 * Ties a pooled bar to one enemy through that enemy's events. Damage sets the health bar, a shield
 * change swaps the shield being watched, and each update moves the bar and advances both fades.
 * Reset clears the target, so it has to run before SetTarget binds the next enemy.
 */
#include "screens/fight/EnemyHealthUI.h"

#include "core/Phase.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/World.h"

namespace velmora::ui {

REGISTER_COMPONENT(EnemyHealthUI, Phase::Interface);

namespace {

constexpr float kFade = 0.3f;  // seconds

}  // namespace

void EnemyHealthUI::Reset() {
    alpha.Set(0);
    shieldAlpha.Set(0);
    Canvas->SetAlpha(0);
    ShieldCanvas->SetAlpha(0);
    ProgressBar->Reset(1);
    ShieldBar->Reset(1);
    target = nullptr;
}

void EnemyHealthUI::SetTarget(Destructible& enemy) {
    target = &enemy;
    Listen<&EnemyHealthUI::OnDamageReceived>(enemy.DamageReceived);
    Listen<&EnemyHealthUI::OnShieldStatusChanged>(enemy.ShieldStatusChanged);
    Listen<&EnemyHealthUI::OnTargetReleased>(enemy.ObjectReleased);
    // Places the bar at once instead of leaving it where it was shown until the next update.
    FollowTarget();
}

void EnemyHealthUI::FollowTarget() {
    const engine::Camera* camera = cachedCamera.Main();
    if (target && camera) Owner().SetPosition(camera->WorldToScreen(target->ColliderPosition()));
}

void EnemyHealthUI::OnDamageReceived() {
    ProgressBar->SetProgress(target->HealthPercentage());
    // Further hits during the fade don't start it anew.
    if (alpha.Value() <= 0 && !alpha.IsMoving()) alpha.To(1, kFade);
}

void EnemyHealthUI::OnShieldStatusChanged(IShield& changed, bool isOn) {
    // The old shield must be dropped first, or its CapacityUsed would go on driving this bar.
    ForgetShield();
    if (isOn) {
        shield = &changed;
        changed.CapacityUsed.Add<&EnemyHealthUI::OnCapacityUsed>(this);
        ShieldBar->Reset(changed.CapacityPercentage());
    }
    // Jumps to the opposite end, so that the fade runs its full way even if the last one was cut
    // short.
    shieldAlpha.Set(isOn ? 0 : 1);
    shieldAlpha.To(isOn ? 1 : 0, kFade);
}

void EnemyHealthUI::ForgetShield() {
    if (shield) shield->CapacityUsed.Remove<&EnemyHealthUI::OnCapacityUsed>(this);
    shield = nullptr;
}

void EnemyHealthUI::OnTargetReleased() { PooledObjectManager::Instance().ReleaseObject(Owner()); }

void EnemyHealthUI::OnUpdate() {
    FollowTarget();
    const float frameTime = engine::World::Current().FrameTime();
    alpha.Move(frameTime, [this](float now) { Canvas->SetAlpha(now); });
    shieldAlpha.Move(frameTime, [this](float now) { ShieldCanvas->SetAlpha(now); });
}

}  // namespace velmora::ui
