#pragma once

#include "ui/IScreen.h"

namespace velmora::ui {

/// The config of `UpgradeMenuScreen`.
class UpgradeMenuConfig : public ScreenConfig {
public:
    engine::Callback<> CloseCallback;
};

}  // namespace velmora::ui
