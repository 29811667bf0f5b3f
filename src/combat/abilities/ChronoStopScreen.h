#pragma once

// The picture over a field whose time stands still.

#include "ui/ClipScreen.h"

namespace velmora {

struct ChronoStopConfig : ScreenConfig {
    engine::Callback<bool> EndedCallback;
};

class ChronoStopScreen : public ScreenOf<ChronoStopConfig, ClipScreen> {};

}  // namespace velmora
