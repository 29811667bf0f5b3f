/*
 * Keeps a promotion's state and turns its end time into a countdown, refreshed from OnUpdate.
 * SetPromotionState has to come first, as the time and the id are read from that state.
 */
#include "screens/promotions/PromoBanner.h"

#include "core/Phase.h"
#include "engine/Platform.h"
#include "ui/TimerUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(PromoBanner, Phase::Interface);

void PromoBanner::SetPromotionState(const PromotionManager::PromotionState& state) {
    promoState = state;
    // No time left over from an earlier promotion can then suppress the first text.
    secondsShown = -1;
    if (Timer) Timer->Owner().SetActive(HasEnd());
    ShowTime();
}

void PromoBanner::OnUpdate() { ShowTime(); }

void PromoBanner::ShowTime() {
    if (!Timer || !HasEnd()) return;
    const engine::TimeSpan left = promoState.End - engine::TheClock().UtcNow();
    const int64_t seconds = left.ticks / engine::kTicksPerSecond;
    // Runs every frame, but the text changes once a second: 61.9 and 61.2 seconds left both give
    // 61.
    if (seconds == secondsShown) return;
    secondsShown = seconds;
    Timer->SetText(TimerUI::Countdown(left));
}

}  // namespace velmora::ui
