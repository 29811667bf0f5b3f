#pragma once

// An achievement's picture in the frame of one of its ranks, from bronze to gold.

#include "core/config/progress/AchievementConfig.h"
#include "core/scene/AchievementIconUI.h"

namespace velmora::ui {

class AchievementBadgeUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Icon, Frame, Frames)); }
    void SetRank(const AchievementConfig& achievement, AchievementRank rank);

private:
    engine::Ref<AchievementIconUI> Icon;
    engine::Ref<engine::Image> Frame;
    std::vector<std::shared_ptr<engine::Sprite>> Frames;  // by rank, the first for Bronce1
};

}  // namespace velmora::ui
