#pragma once

// A platform for tests: a clock that stands still, a fixed random seed, and an empty data folder that is
// deleted afterwards.

#include <stdlib.h>

#include <filesystem>

#include "engine/Platform.h"

class TestPlatform {
public:
    TestPlatform()
        : clock(engine::DateTime::FromDate(2026, 3, 2, 12)), files(MakeFolder()), scope(MakePlatform()) {}
    ~TestPlatform() { std::filesystem::remove_all(folder); }

    engine::ManualClock clock;
    engine::Random random{1};
    std::string folder;
    engine::FolderFiles files;

private:
    std::string MakeFolder() {
        std::string pattern = std::filesystem::temp_directory_path().string() + "/starward-test-XXXXXX";
        return folder = mkdtemp(pattern.data());
    }
    engine::Platform MakePlatform() {
        engine::Platform platform;
        platform.clock = &clock;
        platform.random = &random;
        platform.files = &files;
        platform.version = "1.6.0";
        platform.assetFolder = SOURCE_DIR "/assets";
        platform.headless = true;
        return platform;
    }
    engine::PlatformScope scope;
};
