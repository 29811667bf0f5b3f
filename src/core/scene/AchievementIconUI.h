#pragma once

// Shows the picture of an achievement.

#include "core/config/progress/AchievementConfig.h"
#include "engine/Object.h"
#include "engine/ui/Image.h"

namespace velmora {

class AchievementIconUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(image)); }
    void SetConfig(const AchievementConfig& achievement);

private:
    engine::Ref<engine::Image> image;
};

}  // namespace velmora
