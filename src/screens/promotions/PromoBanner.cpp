#include "screens/promotions/PromoBanner.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "engine/Platform.h"

namespace velmora::ui {

REGISTER_COMPONENT(PromoBanner, Phase::Interface);

void PromoBanner::SetPromotionState(const PromotionManager::PromotionState& state) {
    promoState = state;
    secondsShown = -1;
    if (Timer) Timer->Owner().SetActive(HasEnd());
    ShowTime();
}

void PromoBanner::OnUpdate() { ShowTime(); }

void PromoBanner::ShowTime() {
    if (!Timer || !HasEnd()) return;
    const double left = std::max(0.0, (promoState.End - engine::TheClock().UtcNow()).Seconds());
    const auto seconds = engine::ToInteger<int64_t>(left);
    if (seconds == secondsShown) return;
    secondsShown = seconds;
    Timer->SetText(util::GameUtil::TimeSpanToShortCountdown(engine::TimeSpan::FromSeconds(left)));
}

}  // namespace velmora::ui
