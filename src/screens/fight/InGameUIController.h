#pragma once

// Shows short-lived elements above the fight: the numbers of a hit, the ring of a tap, the health bars of
// enemies. Each comes from a pool, is placed on the layer for its kind, and returns to the pool by itself.

#include "combat/FightHud.h"
#include "core/scene/CachedCamera.h"
#include "core/scene/OnlyOne.h"
#include "engine/Template.h"

namespace velmora::ui {

class InGameUIController : public OnlyOne<InGameUIController, engine::Component, FightHud> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(TargetMarkerLayer, TapFXLayer, DamageTextLayer, CreditTextLayer, HealthBarLayer));
        f(FIELDS(CollectChestEffect, TapEffect, DamageText, CriticalDamageText, HealText, DodgeText,
                 CreditText, SmallHealthBar, BigHealthBar));
    }

    void AddDamageText(const engine::vec3& place, double value, bool isCrit) override;
    void AddHealText(const engine::vec3& place, double value) override;
    void AddDodgeText(const engine::vec3& place) override;
    void AddCreditText(const engine::vec3& place, double value) override;
    void ShowCollectChestEffect(const engine::vec3& place) override;
    void AddEnemyHealthBar(Enemy& enemy) override;
    void AddTapEffect(engine::vec2 pixel) override;
    void AddTargetMarker(engine::Object& marker) override;

private:
    using Layer = engine::Ref<engine::Object>;
    using Pooled = std::shared_ptr<engine::Template>;

    /// None when the template can't be pooled.
    static engine::Object* Show(const Pooled& source, const Layer& layer, const engine::vec3& pixel);
    /// At a random point around the place, so that numbers don't cover each other. None without a camera.
    engine::Object* ShowNear(const Pooled& source, const Layer& layer, const engine::vec3& place,
                             float distance);
    void ShowAmount(const Pooled& source, const engine::vec3& place, double value);

    Layer TargetMarkerLayer, TapFXLayer, DamageTextLayer, CreditTextLayer, HealthBarLayer;
    Pooled CollectChestEffect, TapEffect;
    Pooled DamageText, CriticalDamageText, HealText, DodgeText, CreditText;
    Pooled SmallHealthBar, BigHealthBar;
    double lastDodge = -1;
    util::CachedCamera cachedCamera;
};

}  // namespace velmora::ui
