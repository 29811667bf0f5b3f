#pragma once

// The parameters of the menus that the buttons beside the fight open.

#include "ui/IScreen.h"

namespace velmora::ui {

using GameMenuConfig = SimpleScreenConfig;
using ResearchScreenConfig = SimpleScreenConfig;
using EliteBossSelectionConfig = SimpleScreenConfig;

class AbilityMenuConfig : public ScreenConfig {
public:
    engine::Callback<> CloseCallback;
};

// ---- opened from the game menu ----

/// The config of `OptionsScreen`, for the template "screens/Options".
using OptionsScreenConfig = SimpleScreenConfig;

/// The config of `AchievementScreen`, for the template "screens/Achievements".
using AchievementScreenConfig = SimpleScreenConfig;

}  // namespace velmora::ui
