#pragma once

// The game menu's buttons for options, achievements and support. The first two are hidden when no
// screen is assigned to them.

#include "ui/OpenScreen.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class GameMenuVelmoraUI : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(SupportButton, SettingsButton, AchievementsButton, AchievementsBadge));
        f(FIELDS(SettingsScreen, AchievementsScreen));
    }
    void OnCreate() override;
    void Reset() override;
    void onObjectReleased(engine::Object&) override {}

private:
    void onSupportButton();
    void onSettingsButton();
    void OnAchievements();

    engine::Ref<TutorialAwareButton> SupportButton, SettingsButton, AchievementsButton;
    engine::Ref<engine::Object> AchievementsBadge;
    ScreenReference<SimpleScreenConfig> SettingsScreen, AchievementsScreen;
};

}  // namespace velmora::ui
