/*
 * Fades the time factor of everything but the player to 0.1 and back to 1 when the duration is
 * over or the object is deactivated, whichever comes first. The end is reported with Complete,
 * which leaves the object out of its pool.
 */
#include "combat/abilities/ChronoStop.h"

#include <utility>

#include "core/Phase.h"
#include "core/time/TimeManager.h"
#include "ui/ScreenController.h"

namespace velmora {

REGISTER_COMPONENT(ChronoStop, Phase::Ships);

void ChronoStop::Begin() {
    if (ScreenController* effects = ScreenController::UiFxInstance(); effects && FX) effects->PushOverlay(FX);
    TimeManager::Instance().FadeNonPlayerTimeFactor(0.1f, 0.4f, util::SplineEasing::Linear);
    isHolding = true;
    timeLeft = Duration;
}

void ChronoStop::OnUpdate() {
    // Complete empties the callback, so this test stops the countdown from ending a second time.
    if (!IsAwaited()) return;
    timeLeft -= TimeManager::DeltaTime();
    if (timeLeft > 0) return;
    LetGo();
    Complete();
}

/// However the ability ends, the enemies' time must return to normal.
void ChronoStop::OnDeactivate() { LetGo(); }

void ChronoStop::LetGo() {
    // Clearing the flag here makes a later call from OnDeactivate do nothing.
    if (!std::exchange(isHolding, false)) return;
    TimeManager::Instance().FadeNonPlayerTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
    ScreenController* effects = ScreenController::UiFxInstance();
    const IScreen* shown = effects ? effects->CurrentOverlay() : nullptr;
    const auto* ours = FX ? FX->Get<Prefetchable>() : nullptr;
    // Another overlay may be on top by now, and that one must stay.
    if (shown && ours && shown->GetScreenId() == ours->Id) effects->PopOverlay();
}

}  // namespace velmora
