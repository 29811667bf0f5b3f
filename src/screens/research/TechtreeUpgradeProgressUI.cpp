/*
 * Shows the time left for the research of one category, as text and as a bar. SetCategory chooses
 * the category, and OnUpdate asks for the time anew on each call, so no time is stored here.
 */
#include "screens/research/TechtreeUpgradeProgressUI.h"

#include <algorithm>

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "rules/ResearchBookings.h"
#include "rules/TechtreeManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(TechtreeUpgradeProgressUI, Phase::Interface);

void TechtreeUpgradeProgressUI::SetCategory(ResearchCategory newCategory) {
    category = newCategory;
    ProgressBar->Reset(Progress());
    // Fills in the label and the two states at once instead of with the next update.
    OnUpdate();
}

float TechtreeUpgradeProgressUI::Progress() const {
    const auto& timers = transaction::TransactionDBManager::Instance().Statistics().timers;
    const double total = timers.GetDuration(TechtreeManager::TimerOf(category)).Seconds();
    // Without a duration the bar is full, and the division below is avoided.
    if (total <= 0) return 1;
    // The part that has passed: with 90 of 120 seconds left it is 0.25.
    return static_cast<float>(
        std::clamp(1 - ResearchBookings::TimeLeft(category).Seconds() / total, 0.0, 1.0));
}

void TechtreeUpgradeProgressUI::OnUpdate() {
    const engine::TimeSpan left = ResearchBookings::TimeLeft(category);
    TimerLabel->SetText(util::GameUtil::TimeSpanToString(left));
    ProgressBar->SetProgress(Progress());
    InProgressUI->SetActive(left > engine::TimeSpan());
    CompletedUI->SetActive(left <= engine::TimeSpan());
}

}  // namespace velmora::ui
