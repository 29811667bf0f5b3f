#pragma once

// The switches with which the program was started.

#include <cstdint>
#include <optional>
#include <string>

namespace velmora {

struct CommandLine {
    bool headless = false;
    bool check = false;
    bool help = false;
    double timeScale = 1;
    std::optional<uint64_t> seed;
    std::string dataFolder;  // empty: the usual one
    std::string scriptFile;  // empty: the player plays
    std::string language;    // empty: the system's
    std::string backend;     // its address, or "off"; empty: the game starts one of its own

    static const char* Usage();
    /// None, and a sentence for the player, when a switch is unknown or incomplete.
    static std::optional<CommandLine> Parse(int count, const char* const* arguments, std::string& fault);
};

/// The folder "assets": beside the program, one folder above it, or in the working directory. Empty when
/// there is none.
std::string FindAssets();
/// The folder for the player's progress, unless --data names another.
std::string UsualDataFolder();

}  // namespace velmora
