/*
 * Each frame works out the time left from the source that Type selects, and sets the text only
 * when the whole seconds have changed. A source that isn't set or isn't running counts as zero
 * time left.
 */
#include "ui/TimerUI.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "core/texts/TextTable.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Inventory.h"

using engine::DateTime;
using engine::TimeSpan;

namespace velmora {

REGISTER_COMPONENT(TimerUI, Phase::Interface);

std::string TimerUI::Countdown(TimeSpan left) {
    // Whole days decide: 1 day and 5 hours take the singular, 0 or 2 days the plural.
    const bool isOneDay = left.ticks / engine::kTicksPerDay == 1;
    return util::GameUtil::TimeSpanToCountdownString(left, TextOf(isOneDay ? "common.day" : "common.days"));
}

void TimerUI::OnStart() {
    // No real count is negative, so the first update always sets the text.
    shownSeconds = -1;
    OnUpdate();
}

void TimerUI::OnUpdate() {
    const TimeSpan left = TimeLeft();
    // Past the end the count stays at 0, so the text no longer changes.
    const int64_t seconds = std::max<int64_t>(left.ticks, 0) / engine::kTicksPerSecond;
    if (seconds == shownSeconds) return;
    shownSeconds = seconds;
    Text->SetText(ShortCountdown ? util::GameUtil::TimeSpanToHourCountdownString(left) : Countdown(left));
}

TimeSpan TimerUI::TimeLeft() const {
    switch (Type) {
        case TimingType::Timing:
            return Timing.TimeLeft();
        case TimingType::Event:
            return Event ? Event->TimeLeft() : TimeSpan();
        case TimingType::Daily:
            return DailyTimeLeft();
        case TimingType::Promo:
            return PromoTimeLeft();
    }
    return {};
}

TimeSpan TimerUI::DailyTimeLeft() const {
    const engine::Clock& clock = engine::TheClock();
    const DateTime now = TimeZone == velmora::TimingType::UTC ? clock.UtcNow() : clock.LocalNow();
    const DateTime time = Time.GetDateTime();
    // Today at the time of day from Time. At 20:00 with a Time of 06:00 that has passed, so a day
    // is added and 10 hours are left.
    DateTime target = now.Date() + (time - time.Date());
    if (target < now) target = target + TimeSpan{engine::kTicksPerDay};
    return target - now;
}

TimeSpan TimerUI::PromoTimeLeft() const {
    if (!Promo) return {};
    const auto& running = transaction::TransactionDBManager::Instance().Inventory().promo.Active();
    const auto state = std::ranges::find(running, Promo->Id, &transaction::db::PromotionState::PromotionId);
    // End is compared with UTC, whatever TimeZone says.
    return state == running.end() ? TimeSpan() : state->End - engine::TheClock().UtcNow();
}

}  // namespace velmora
