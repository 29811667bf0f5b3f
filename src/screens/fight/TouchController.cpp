/*
 * Reads the touches of each frame, reports them as events and turns new ones into shots. OnUpdate
 * announces where fingers go down and up, and passes a new touch to Tap unless the interface
 * covers it. Button clicks arrive separately through AnyClicked and are reported with an id and a
 * position. Ignoring touches stops just Tap, so the events go on.
 */
#include "screens/fight/TouchController.h"

#include "combat/FightHud.h"
#include "combat/enemies/Chest.h"
#include "combat/enemies/EnemyManager.h"
#include "combat/ship/MissileLauncher.h"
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
    // Buttons without a tutorial id are reported by their object's name.
    return known && !known->TutorialId().empty() ? known->TutorialId() : button.Owner().Name();
}

}  // namespace

void TouchController::OnActivate() { Listen<&TouchController::OnClicked>(engine::Button::AnyClicked()); }

vec2 TouchController::ToViewport(vec2 pixel) {
    const engine::Camera* camera = cam.Main();
    // Without a camera the events still go out, with the position (0, 0).
    return camera ? vec2(camera->ScreenToViewport({pixel, 0})) : vec2(0);
}

void TouchController::OnUpdate() {
    for (const Touch& touch : engine::Input::Current().Touches()) {
        // Comes before the filter below, which lets nothing but new touches through.
        if (touch.IsOver()) TapUp(touch.finger, ToViewport(touch.position));
        if (touch.phase != Touch::Phase::Began) continue;
        TapDown(touch.finger, ToViewport(touch.position));
        TouchTutorial::NotifyTouch();
        if (!Interface::Covers(touch.position)) Tap(touch.position);
    }
}

/// Called before the button's own listeners, which may put another button in its place.
void TouchController::OnClicked(engine::Button& button) {
    for (const Touch& touch : engine::Input::Current().Touches())
        if (touch.IsOver() && button.Place().Contains(touch.position))
            return UIClicked(ClickId(button), ToViewport(touch.position));
}

void TouchController::Tap(vec2 pixel) {
    if (ignoreTouches) return;
    // Chests are checked before the ship, so they can be tapped while there is none.
    if (FlyingChests::Current) FlyingChests::Current->CheckTap(pixel);
    const PlayerShip* ship = PlayerShipHelper::PlayerShip();
    const engine::Camera* camera = cam.Main();
    if (!ship || !camera) return;
    if (FightHud::Current) FightHud::Current->AddTapEffect(pixel);

    const auto ground = camera->ScreenRay(pixel).MeetGround();
    // Nearest to the point where the tap's ray meets the ground, not to the ship. If the ray
    // misses it or no enemy is found, the shots get a null target.
    const Enemy* nearest = ground ? EnemyManager::Instance().GetNearestEnemy(*ground) : nullptr;
    const engine::Ref<engine::Object> target = nearest ? &nearest->Owner() : nullptr;
    const double missiles = BoostHelper::CalculateBoostedValue(1, BoostQueryType::MissileMultiplicator);
    // A fraction counts as a whole missile: 2.5 fires three, for 0, 1 and 2. The launcher is asked
    // for again before each shot, so the loop ends if it is gone.
    for (int i = 0; i < missiles && ship->MissileLauncher(); ++i)
        ship->MissileLauncher()->Shoot(target.Get());
}

}  // namespace velmora::ui
