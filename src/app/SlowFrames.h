#pragma once

// Collects the frames that took so long that a player notices. tools/time-start.sh prints those of the game's
// start.

#include <cstdio>
#include <string>
#include <utility>

namespace velmora {

class SlowFrames {
public:
    void Add(double end, double seconds) {
        if (seconds < kJolt) return;
        char line[64];
        std::snprintf(line, sizeof line, "\n  %.0f ms until %.1f s", seconds * 1000, end);
        list += line;
    }
    /// The slow frames since the last call.
    std::string Take(double now) {
        char first[64];
        std::snprintf(first, sizeof first, "%.1f s after the start", now);
        return first + std::exchange(list, {});
    }

private:
    static constexpr double kJolt = 0.05;  // seconds
    std::string list;
};

}  // namespace velmora
