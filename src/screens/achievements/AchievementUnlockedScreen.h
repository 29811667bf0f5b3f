#pragma once

// The short notice of a new rank. It closes when its animation has ended.

#include "engine/animation/Animation.h"
#include "screens/achievements/AchievementBadgeUI.h"
#include "ui/IScreen.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class AchievementUnlockedConfig : public ScreenConfig {
public:
    const AchievementConfig* achievement = nullptr;
    AchievementRank rank{};
    engine::Callback<> EndedCallback;
};

class AchievementUnlockedScreen : public ScreenOf<AchievementUnlockedConfig> {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(animation, Name, Level, Badge)); }
    void Show(bool firstTime) override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Animation> animation;
    engine::Ref<engine::Text> Name;
    engine::Ref<LocalizableText> Level;
    engine::Ref<AchievementBadgeUI> Badge;
};

}  // namespace velmora::ui
