#pragma once

#include <gtest/gtest.h>

#include "support/HudStage.h"

namespace velmora {

struct Hud : testing::Test, HudStage {
    void Tap(const char* control) {
        const auto pixel = engine::ScreenReader::FindControl(control);
        ASSERT_TRUE(pixel) << control << " among\n" << engine::ScreenReader::Describe();
        engine::Input::Current().Tap(*pixel);
        Frame(4);
    }
};

}  // namespace velmora
