#pragma once

// What the offer of crystals for an advertisement is opened with.

#include "ui/IScreen.h"

namespace velmora::ui {

/// `FreeCrystalScreen::Config`
class FreeCrystalConfig : public ScreenConfig {
public:
    /// Whether an advertisement was watched to its end.
    engine::Callback<bool> ClosedCallback;
};

}  // namespace velmora::ui
