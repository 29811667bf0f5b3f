/*
 * Builds the list anew on each Show: it drops the old rows, moves achievements with a takeable
 * reward to the front, and adds a row for each listed type.
 */
#include "screens/achievements/AchievementScreen.h"

#include <algorithm>

#include "rules/AchievementConfigManager.h"
#include "rules/AchievementManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(AchievementScreen);

void AchievementScreen::Show(bool) {
    entries.Clear();
    auto sorted = AchievementConfigManager::Instance().Achievements();
    // clang 14 can't compile std::ranges::stable_partition.
    std::stable_partition(sorted.begin(), sorted.end(), [](const auto& achievement) {
        return AchievementEntryUI::IsTakeable(*achievement);
    });
    for (const auto& achievement : sorted) {
        if (!AchievementManager::IsListed(achievement->Type)) continue;
        auto* entry = entries.Add(AchievementEntry, ScrollRect->Content()->Owner());
        // Without a row there is nothing to fill, so the rest of the list is given up.
        if (!entry) return;
        entry->SetConfig(*achievement);
    }
    ScrollRect->SetVerticalPosition(1);
}

void AchievementScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    entries.Clear();
}

}  // namespace velmora::ui
