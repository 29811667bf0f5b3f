#include "screens/fight/TouchController.h"

#include "combat/FightHud.h"
#include "combat/enemies/Chest.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/Phase.h"
#include "engine/ui/Button.h"
#include "engine/ui/Interface.h"
#include "rules/BoostHelper.h"
#include "ui/TouchTutorial.h"
#include "ui/TutorialAwareButton.h"

using engine::Interface;
using engine::Touch;
using engine::vec2;

namespace velmora::ui {

REGISTER_COMPONENT(TouchController, Phase::Level);

namespace {

std::string ClickId(const engine::Button& button) {
    const auto* known = button.Get<TutorialAwareButton>();
    return known && !known->TutorialId().empty() ? known->TutorialId() : button.Owner().Name();
}

}  // namespace

void TouchController::OnUpdate() {
    const engine::Camera* camera = cam.Main();
    for (const Touch& touch : engine::Input::Current().Touches()) {
        const vec2 viewport = camera ? vec2(camera->ScreenToViewport({touch.position, 0})) : vec2(0);
        if (touch.phase == Touch::Phase::Began) TapDown(touch.finger, viewport);
        if (touch.IsOver()) TapUp(touch.finger, viewport);
        Check(touch, viewport);
    }
}

void TouchController::Check(const Touch& touch, vec2 viewport) {
    const bool isDown = touch.phase == Touch::Phase::Began;
    if (isDown) TouchTutorial::NotifyTouch();
    if (!isDown && !touch.IsOver()) return;
    const auto hits = Interface::RayCast(touch.position);
    if (hits.empty()) {
        if (isDown) Tap(touch.position);
        return;
    }
    if (isDown) return;
    for (const Interface::Hit& hit : hits)
        if (hit.button) return UIClicked(ClickId(*hit.button), viewport);
}

void TouchController::Tap(vec2 pixel) {
    if (ignoreTouches) return;
    if (FlyingChests::Current) FlyingChests::Current->CheckTap(pixel);
    const PlayerShip* ship = PlayerShipHelper::PlayerShip();
    const engine::Camera* camera = cam.Main();
    if (!ship || !camera) return;
    if (FightHud::Current) FightHud::Current->AddTapEffect(pixel);

    const auto ground = camera->ScreenRay(pixel).MeetGround();
    const Enemy* nearest = ground ? EnemyManager::Instance().GetNearestEnemy(*ground) : nullptr;
    const engine::Ref<engine::Object> target = nearest ? &nearest->Owner() : nullptr;
    const double missiles = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MissileMultiplicator);
    for (int i = 0; i < missiles && ship->MissileLauncher(); ++i)
        ship->MissileLauncher()->Shoot(target.Get());
}

}  // namespace velmora::ui
