#pragma once

// Puts above the fight what only lasts a moment: numbers that float up from a hit, the ring of a tap, the
// health bars of enemies. Each is taken from a pool, laid on a layer of its own, and finds its own end.

#include <array>

#include "combat/FightHud.h"
#include "core/scene/CachedCamera.h"
#include "engine/Template.h"
#include "screens/fight/FloatingNumbers.h"
#include "screens/fight/RecentPlaces.h"

namespace velmora::ui {

class InGameUIController : public engine::Component, public FightHud {
public:
    void Fields(engine::FieldList& f) {
        f.Required("TargetMarkerLayer", TargetMarkerLayer), f("CollectChestEffect", CollectChestEffect);
        f.Required("TapFXLayer", TapFXLayer), f("TapEffect", TapEffect);
        f.Required("DamageTextLayer", DamageTextLayer), f("DamageText", DamageText);
        f("CriticalDamageText", CriticalDamageText), f("HealText", HealText), f("DodgeText", DodgeText);
        f.Required("CreditTextLayer", CreditTextLayer), f("CreditText", CreditText);
        f.Required("HealthBarLayer", HealthBarLayer);
        f("SmallHealthBar", SmallHealthBar), f("BigHealthBar", BigHealthBar);
    }

    void AddDamageText(const engine::vec3& place, double value, bool isCrit) override;
    void AddHealText(const engine::vec3& place, double value) override;
    void AddDodgeText(const engine::vec3& place) override;
    void AddCreditText(const engine::vec3& place, double value) override;
    void ShowCollectChestEffect(const engine::vec3& place) override;
    void AddEnemyHealthBar(Enemy& enemy) override;
    void AddTapEffect(engine::vec2 pixel) override;
    void AddTargetMarker(engine::Object& marker) override;

    void OnCreate() override;

private:
    /// Hits that follow each other so quickly that they share a number.
    struct Volley {
        engine::Ref<ui::DamageText> number;
        engine::vec3 place{0};
        double begun = 0;
        double damage = 0;
        bool isCrit = false;
    };

    using Layer = engine::Ref<engine::Object>;
    using Pooled = std::shared_ptr<engine::Template>;

    /// None when the template can't be pooled.
    static engine::Object* Show(const Pooled& source, const Layer& layer, const engine::vec3& pixel);
    /// Somewhere around the place, so that numbers don't cover each other. None without a camera.
    engine::Object* ShowNear(const Pooled& source, const Layer& layer, const engine::vec3& place,
                             float distance);
    /// None when there is nothing to see.
    ui::DamageText* ShowAmount(const Pooled& source, const engine::vec3& place, double value);
    Volley* FindVolley(const engine::vec3& place, bool isCrit);

    Layer TargetMarkerLayer, TapFXLayer, DamageTextLayer, CreditTextLayer, HealthBarLayer;
    Pooled CollectChestEffect, TapEffect;
    Pooled DamageText, CriticalDamageText, HealText, DodgeText, CreditText;
    Pooled SmallHealthBar, BigHealthBar;
    RecentPlaces numbers{{150, 56}, 0.4};  // the size of a usual one, until it has risen out of the way
    std::array<Volley, 16> volleys;
    size_t nextVolley = 0;
    double lastDodge = -1;
    util::CachedCamera cachedCamera;
};

}  // namespace velmora::ui
