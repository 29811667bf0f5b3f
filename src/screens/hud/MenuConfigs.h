#pragma once

// What the menus behind the buttons of the fight are opened with.

#include "ui/IScreen.h"

namespace velmora::ui {

/// `GameMenuScreen::Config`.
using GameMenuConfig = SimpleScreenConfig;

/// `ResearchScreen::Config`.
using ResearchScreenConfig = SimpleScreenConfig;

/// `EliteBossSelectionScreen::Config`.
using EliteBossSelectionConfig = SimpleScreenConfig;

/// `AbilityMenuScreen::Config`.
class AbilityMenuConfig : public ScreenConfig {
public:
    engine::Callback<> CloseCallback;
};

// ---- behind the buttons of the game's menu ----

/// `OptionsScreen::Config`, for the template "screens/Options".
using OptionsScreenConfig = SimpleScreenConfig;

/// `AchievementScreen::Config`, for the template "screens/Achievements".
using AchievementScreenConfig = SimpleScreenConfig;

}  // namespace velmora::ui
