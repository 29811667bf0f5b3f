#pragma once

// The short notice of a new rank. It plays its clip and is over. In the fight it leaves the instruments in
// sight. A rank that was gained in a menu lies on that menu's title, away from what the player does there.
// What was gained in the fight leaves the title of a menu that opened meanwhile free, and goes sooner.

#include "engine/animation/Animation.h"
#include "screens/achievements/AchievementBadgeUI.h"
#include "ui/IScreen.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

/// `AchievementUnlockedScreen::Config`
class AchievementUnlockedConfig : public ScreenConfig {
public:
    const AchievementConfig* achievement = nullptr;
    AchievementRank rank{};
    bool isFromFight = true;  // gained while no menu was open
    engine::Callback<> EndedCallback;
};

class AchievementUnlockedScreen : public ScreenOf<AchievementUnlockedConfig> {
public:
    void Fields(engine::FieldList& f) {
        f.Required("animation", animation), f.Required("Name", Name), f.Required("Level", Level);
        f.Required("Badge", Badge), f.Required("InFight", InFight), f.Required("OverMenu", OverMenu);
    }
    void Show(bool firstTime) override;
    void OnUpdate() override;

private:
    engine::Ref<engine::Animation> animation;
    engine::Ref<engine::Text> Name;
    engine::Ref<LocalizableText> Level;
    engine::Ref<AchievementBadgeUI> Badge;
    float InFight = 0, OverMenu = 0;  // distances from the upper edge
};

}  // namespace velmora::ui
