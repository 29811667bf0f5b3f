#include "screens/achievements/AchievementBadgeUI.h"

#include <algorithm>

namespace velmora::ui {

REGISTER_COMPONENT(AchievementBadgeUI);

void AchievementBadgeUI::SetRank(const AchievementConfig& achievement, AchievementRank rank) {
    Icon->SetConfig(achievement);
    const int index = std::clamp(static_cast<int>(rank) - 1, 0, static_cast<int>(Frames.size()) - 1);
    Frame->SetSprite(Frames.at(static_cast<size_t>(index)));
}

}  // namespace velmora::ui
