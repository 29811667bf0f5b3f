/*
 * Starts the launcher's automatic fire on a click and then shows its counter. The launcher holds
 * the only timer, so OnUpdate derives the fill, the label, the countdown and whether the button
 * can be used from it in each frame.
 */
#include "screens/fight/MissileBlastButton.h"

#include <cmath>

#include "combat/ship/MissileLauncher.h"
#include "combat/ship/PlayerShip.h"
#include "combat/ship/PlayerShipHelper.h"
#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/BoostHelper.h"

namespace velmora::ui {

REGISTER_COMPONENT(MissileBlastButton, Phase::Interface);

namespace {

MissileLauncher* Launcher() {
    // There may be no ship, so both callers check for null.
    const PlayerShip* ship = PlayerShipHelper::PlayerShip();
    return ship ? ship->MissileLauncher() : nullptr;
}

}  // namespace

void MissileBlastButton::OnClicked() {
    MissileLauncher* launcher = Launcher();
    if (!launcher) return;
    Button->SetInteractable(false);
    if (Highlight) Highlight->SetHighlight(true);
    Fill->SetFillAmount(0);
    // Boosts lengthen the blast itself, while Cooldown stays the unboosted base.
    launcher->StartAutoFire(
        static_cast<float>(BoostHelper::CalculateBoostedValue(Cooldown, BoostQueryType::AutoTapDuration)));
}

void MissileBlastButton::OnUpdate() {
    const MissileLauncher* launcher = Launcher();
    if (!launcher) return;
    const float left = launcher->AutoFireCounter();
    const bool isReady = left <= 0;
    // With a Cooldown of 10 and 4 seconds left, the fill is 0.6.
    Fill->SetFillAmount(1 - left / Cooldown);
    Button->SetInteractable(isReady);
    Label->Owner().SetActive(isReady);
    CountdownText->Owner().SetActive(!isReady);
    if (!isReady) CountdownText->SetText(util::GameUtil::DoubleToFormatedShortTimeString(left));
}

}  // namespace velmora::ui
