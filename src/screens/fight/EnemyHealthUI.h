#pragma once

// The health bar above an enemy, with that of its shield. It stays hidden until the first hit, follows its
// enemy over the screen, and goes back to its pool together with it.

#include "combat/Destructible.h"
#include "core/easing/Glide.h"
#include "core/scene/CachedCamera.h"
#include "engine/ui/AlphaGroup.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

class EnemyHealthUI : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(ProgressBar, ShieldBar, Canvas, ShieldCanvas)); }
    void SetTarget(Destructible& enemy);

    void Reset() override;
    void onObjectReleased(engine::Object&) override { ForgetShield(); }
    void OnUpdate() override;

private:
    void FollowTarget();
    void OnDamageReceived();
    void OnShieldStatusChanged(IShield& changed, bool isOn);
    void OnCapacityUsed(IShield& used) { ShieldBar->SetProgress(used.CapacityPercentage()); }
    void OnTargetReleased();
    void ForgetShield();

    engine::Ref<velmora::ProgressBar> ProgressBar, ShieldBar;
    engine::Ref<engine::AlphaGroup> Canvas, ShieldCanvas;

    engine::Ref<Destructible> target;
    engine::Ref<IShield> shield;
    util::Glide alpha, shieldAlpha;
    util::CachedCamera cachedCamera;
};

}  // namespace velmora::ui
