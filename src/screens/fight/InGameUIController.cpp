/*
 * Turns events of the fight into pooled objects on the interface layers. The Add methods choose a
 * template and a layer, ShowNear scatters a world position and projects it to the screen, and Show
 * takes the object from the pool and places it. Either step may yield null, so callers check the
 * result before they fill in a number or a target. The setting that disables damage numbers also
 * silences heal, dodge and credit texts.
 */
#include "screens/fight/InGameUIController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "combat/enemies/Enemy.h"
#include "core/pools/PooledObjectManager.h"
#include "engine/Platform.h"
#include "engine/ui/Canvas.h"
#include "rules/SettingsManager.h"
#include "screens/fight/EnemyHealthUI.h"
#include "screens/fight/FloatingNumbers.h"

using engine::Object;
using engine::vec3;

namespace velmora::ui {

REGISTER_COMPONENT(InGameUIController);

namespace {

// A unit vector, evenly spread over the sphere: equal slices of height have equal surface, so
// height and turn can be drawn independently. A height of 0.6 gives a width of 0.8, and 0.36 +
// 0.64 = 1.
vec3 RandomDirection(engine::Random& random) {
    const float height = random.Float(-1, 1), turn = random.Float(0, 2 * glm::pi<float>());
    const float width = std::sqrt(1 - height * height);
    return {width * std::cos(turn), height, width * std::sin(turn)};
}

}  // namespace

Object* InGameUIController::Show(const Pooled& source, const Layer& layer, const vec3& pixel) {
    Object* shown = PooledObjectManager::Instance().GetObject(source);
    if (!shown) return nullptr;
    shown->SetParent(layer.Get());
    shown->SetPosition(pixel);
    return shown;
}

Object* InGameUIController::ShowNear(const Pooled& source, const Layer& layer, const vec3& place,
                                     float distance) {
    const engine::Camera* camera = cachedCamera.Main();
    if (!camera) return nullptr;
    return Show(source, layer,
                camera->WorldToScreen(place + RandomDirection(engine::TheRandom()) * distance));
}

void InGameUIController::ShowAmount(const Pooled& source, const vec3& place, double value) {
    if (SettingsManager::DisableDamageNumbers()) return;
    if (const Object* number = ShowNear(source, DamageTextLayer, place, 3))
        number->Get<ui::DamageText>()->SetDamage(std::max(value, 1.0));
}

void InGameUIController::AddDamageText(const vec3& place, double value, bool isCrit) {
    ShowAmount(isCrit ? CriticalDamageText : DamageText, place, value);
}

void InGameUIController::AddHealText(const vec3& place, double value) { ShowAmount(HealText, place, value); }

/// A beam is dodged anew in every frame, but the text must appear only once.
void InGameUIController::AddDodgeText(const vec3& place) {
    constexpr double pause = 0.05;  // seconds; longer than the time between two frames
    const double now = engine::TheClock().SinceStart();
    // Each call moves lastDodge, even when no text is shown, so a beam stays one dodge however
    // long it lasts. Calls at 2.00, 2.02 and 2.04 show one text; the next at 2.10 comes 0.06 later
    // and shows another.
    const bool isAnother = now - std::exchange(lastDodge, now) > pause;
    if (isAnother && !SettingsManager::DisableDamageNumbers()) ShowNear(DodgeText, DamageTextLayer, place, 3);
}

void InGameUIController::AddCreditText(const vec3& place, double value) {
    if (value < 1 || SettingsManager::DisableDamageNumbers()) return;
    if (const Object* number = ShowNear(CreditText, CreditTextLayer, place, 2))
        number->Get<ui::CreditText>()->SetCredits(value);
}

void InGameUIController::ShowCollectChestEffect(const vec3& place) {
    ShowNear(CollectChestEffect, TargetMarkerLayer, place, 0);
}

void InGameUIController::AddEnemyHealthBar(Enemy& enemy) {
    Destructible& target = enemy.Destructible();
    // The position is a placeholder, since SetTarget moves the bar to its enemy.
    if (const Object* bar = Show(target.BigHealthBar ? BigHealthBar : SmallHealthBar, HealthBarLayer, {}))
        bar->Get<EnemyHealthUI>()->SetTarget(target);
}

void InGameUIController::AddTapEffect(engine::vec2 pixel) {
    const float radius = 120 * engine::Canvas::ScaleFactor();
    engine::Random& random = engine::TheRandom();
    // The cube root spreads the points evenly through the sphere.
    const vec3 offset = RandomDirection(random) * radius * std::cbrt(random.Float());
    if (Object* effect = Show(TapEffect, TapFXLayer, vec3(pixel, 0) + offset))
        effect->SetRotation(engine::FromEuler({0, 0, random.Float(0, 360)}));
}

void InGameUIController::AddTargetMarker(Object& marker) { marker.SetParent(TargetMarkerLayer.Get()); }

}  // namespace velmora::ui
