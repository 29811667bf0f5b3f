#pragma once

// A world of its own for tests whose objects live through frames, with assets written by the test itself.

#include <string>
#include <string_view>

#include "engine/World.h"
#include "support/TestPlatform.h"

class TestWorld {
public:
    TestWorld() { engine::Platform::Current().assetFolder = platform.folder; }

    void Author(const std::string& file, std::string_view text) {
        platform.files.Write(file, engine::BytesOf(text));
    }
    /// Runs frames of that length, and advances the clock with them. The default length is exact in binary.
    void RunFrames(int count = 1, float seconds = 0.125f) {
        for (int i = 0; i < count; ++i) {
            platform.clock.Advance(engine::TimeSpan::FromSeconds(seconds));
            world.RunFrame(seconds);
        }
    }

    TestPlatform platform;
    engine::Assets assets;
    engine::World world;
};
