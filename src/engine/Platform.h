#pragma once

// What the program needs from its surroundings: a clock, random numbers, files and a few facts about the
// machine. The program fills it in before anything else runs; a test puts its own in place for as long as a
// PlatformScope lives.

#include <string>

#include "engine/Files.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace engine {

struct Platform {
    Clock* clock = nullptr;
    Random* random = nullptr;
    Files* files = nullptr;      // the player's data
    std::string name = "Linux";  // of the running platform
    std::string deviceModel;
    std::string language = "en";  // of the system: a two-letter code, "pt" for Brazilian Portuguese
    std::string version;          // of the application: "1.6.0"
    std::string assetFolder;      // the path of assets/ itself
    bool headless = false;

    static Platform& Current();
};

inline Clock& TheClock() { return *Platform::Current().clock; }
inline Random& TheRandom() { return *Platform::Current().random; }
inline Files& TheFiles() { return *Platform::Current().files; }

/// Replaces the current platform for as long as it lives.
class PlatformScope {
public:
    explicit PlatformScope(Platform platform);
    ~PlatformScope();
    PlatformScope(const PlatformScope&) = delete;
    PlatformScope& operator=(const PlatformScope&) = delete;

private:
    Platform before;
};

}  // namespace engine
