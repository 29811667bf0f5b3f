#pragma once

// The config of FreeCrystalScreen, which offers crystals for an advertisement.

#include "ui/IScreen.h"

namespace velmora::ui {

class FreeCrystalConfig : public ScreenConfig {
public:
    /// Whether an advertisement was watched to its end.
    engine::Callback<bool> ClosedCallback;
};

}  // namespace velmora::ui
