/*
 * Draws hull and shield as parts of a ring. The hull is read from the shared Destructible::Player
 * in each frame and its ring glides to the new value, whereas the shield is handed over through
 * Bind and its ring follows directly until Unbind.
 */
#include "screens/fight/PlayerHealthUI.h"

#include <algorithm>

#include "combat/Destructible.h"
#include "core/Phase.h"
#include "core/time/TimeManager.h"

using engine::AlphaGroup;

namespace velmora::ui {

REGISTER_COMPONENT(PlayerHealthUI, Phase::Interface);
REGISTER_COMPONENT(PlayerShieldUI, Phase::Interface);

namespace {

constexpr float kFullRing = 0.25f;  // of a circle
constexpr float kDanger = 0.35f;    // of the hull

}  // namespace

void PlayerHealthUI::OnUpdate() {
    const engine::Ref<Destructible>& ship = Destructible::Player;
    Get<AlphaGroup>()->SetAlpha(ship && ship->IsAlive() ? 1 : 0);
    if (!ship) return;
    const float shown = ProgressImage->FillAmount();
    // At 60 percent health the ring aims at 0.15 of the circle.
    const float way = ship->HealthPercentage() * kFullRing - shown;
    // Covers a share of the remaining way, 10 percent in a frame of 0.02 seconds. The cap keeps a
    // long frame from overshooting.
    ProgressImage->SetFillAmount(shown + way * std::min(1.0f, TimeManager::DeltaTime() * 5));
    const bool isInDanger = ship->IsAlive() && ship->HealthPercentage() < kDanger;
    // Switches the highlight on a change only, not in each frame.
    if (Warning && Warning->State() != isInDanger) Warning->SetHighlight(isInDanger);
}

void PlayerShieldUI::OnCreate() {
    OnlyOne::OnCreate();
    Get<AlphaGroup>()->SetAlpha(0);
}

void PlayerShieldUI::Bind(IShield& bound) {
    shield = &bound;
    Get<AlphaGroup>()->SetAlpha(1);
}

void PlayerShieldUI::Unbind() {
    shield = nullptr;
    Get<AlphaGroup>()->SetAlpha(0);
}

void PlayerShieldUI::OnUpdate() {
    if (shield) ProgressImage->SetFillAmount(shield->CapacityPercentage() * kFullRing);
}

}  // namespace velmora::ui
