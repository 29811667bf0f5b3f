#pragma once

#include "ui/IScreen.h"

namespace velmora::ui {

/// `UpgradeMenuScreen::Config`.
class UpgradeMenuConfig : public ScreenConfig {
public:
    engine::Callback<> CloseCallback;
};

}  // namespace velmora::ui
