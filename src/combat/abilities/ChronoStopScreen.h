#pragma once

// The overlay that ChronoStop shows while it slows the enemies down.

#include "ui/ClipScreen.h"

namespace velmora {

struct ChronoStopConfig : ScreenConfig {
    engine::Callback<bool> EndedCallback;
};

class ChronoStopScreen : public ScreenOf<ChronoStopConfig, ClipScreen> {};

}  // namespace velmora
