#include "screens/achievements/AchievementScreen.h"

#include <algorithm>
#include <utility>

#include "core/pools/PooledObjectManager.h"
#include "rules/AchievementConfigManager.h"
#include "rules/GameContext.h"

namespace velmora::ui {

REGISTER_COMPONENT(AchievementScreen);

void AchievementScreen::Show(bool) {
    ReleaseEntries();
    auto sorted = AchievementConfigManager::Instance().Achievements();
    std::ranges::stable_partition(
        sorted, [](const auto& achievement) { return AchievementEntryUI::IsTakeable(*achievement); });
    for (const auto& achievement : sorted)
        if (achievement->Type != AchievementType::Upgrade_Hull || FeatureToggles::HasHull())
            AddEntry(*achievement);
    ScrollRect->SetVerticalPosition(1);
}

void AchievementScreen::AddEntry(const AchievementConfig& achievement) {
    engine::Object* object = PooledObjectManager::Instance().GetObject(AchievementEntry);
    if (!object) return;
    engine::Object& list = ScrollRect->Content()->Owner();
    object->SetParent(&list);
    object->SetSiblingIndex(static_cast<int>(list.Children().size()));
    auto* entry = object->Get<AchievementEntryUI>();
    entry->SetConfig(achievement);
    entries.emplace_back(entry);
}

void AchievementScreen::ReleaseEntries() {
    for (const auto& entry : std::exchange(entries, {}))
        if (entry) PooledObjectManager::Instance().ReleaseObject(entry->Owner());
}

void AchievementScreen::onObjectReleased(engine::Object& released) {
    MenuScreen::onObjectReleased(released);
    ReleaseEntries();
}

}  // namespace velmora::ui
