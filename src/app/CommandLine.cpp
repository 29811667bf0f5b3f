/*
 * Turns the program's arguments into a CommandLine and finds the folders for the assets and the
 * player's progress. Parse goes through the arguments once and stops at the first fault, so the
 * caller gets either a complete result or none and a sentence. The folder functions take no part
 * in that: they ask the system and the environment, and the caller decides whether a switch
 * overrides their answer.
 */
#include "app/CommandLine.h"

#include <charconv>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "core/texts/LanguageManager.h"

namespace velmora {

namespace {

/// The game sends the player's password to the backend, so the connection must be encrypted unless the
/// backend is on this machine.
bool IsSafeAddress(std::string_view address) {
    for (const char* start : {"https://", "http://127.0.0.1:", "http://localhost:"})
        if (address.starts_with(start) && address.size() > std::strlen(start)) return true;
    return false;
}

}  // namespace

const char* CommandLine::Usage() {
    return "starward-drift [switches]\n"
           "  --headless       play without a window, as fast as the machine can\n"
           "  --data DIR       keep the player's progress in this folder\n"
           "  --seed N         use the same random numbers each time\n"
           "  --time-scale X   let time run X times as fast\n"
           "  --language CODE  en, de, fr, it, es, ru, pt or ko\n"
           "  --backend URL    keep a copy of the progress there; \"off\": nowhere, else on this machine\n"
           "  --run FILE       play by this script\n"
           "  --check          load all content, report every fault, and end\n";
}

std::optional<CommandLine> CommandLine::Parse(int count, const char* const* arguments, std::string& fault) {
    CommandLine line;
    // The whole text must be a number: "12x" is refused, since reading stops before the x. So are
    // an empty text, a number too large for the type and, for the unsigned seed, "-1".
    const auto number = [](const char* text, auto& value) {
        const char* end = text + std::strlen(text);
        const auto result = std::from_chars(text, end, value);
        return result.ec == std::errc() && result.ptr == end;
    };
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--headless") {
            line.headless = true;
        } else if (name == "--check") {
            line.check = line.headless = true;
        } else if (name == "--help" || name == "-h") {
            line.help = true;
        } else if (name == "--data" || name == "--seed" || name == "--time-scale" || name == "--run" ||
                   name == "--language" || name == "--backend") {
            if (++i >= count) {
                fault = name + " needs a value behind it.";
                return std::nullopt;
            }
            const char* value = arguments[i];
            // No value may be empty. For --data and --run this is the only check; the other
            // switches replace it with a stricter one of their own.
            bool good = *value != '\0';
            if (name == "--data") line.dataFolder = value;
            if (name == "--run") line.scriptFile = value;
            if (name == "--backend") {
                line.backend = value;
                good = IsSafeAddress(value) || line.backend == "off";
            }
            if (name == "--language") {
                line.language = value;
                good = LanguageOf(value).has_value();
            }
            if (name == "--seed") good = number(value, line.seed.emplace());
            // The limits also refuse "inf" and "nan", which from_chars can read: infinity is above
            // 1e6, and no comparison with nan is true.
            if (name == "--time-scale")
                good = number(value, line.timeScale) && line.timeScale > 0 && line.timeScale <= 1e6;
            if (!good) {
                fault = std::string("\"") + value + "\" is no value for " + name + ".";
                return std::nullopt;
            }
        } else {
            fault = "Unknown switch " + name + ".";
            return std::nullopt;
        }
    }
    return line;
}

std::string FindAssets() {
    std::error_code error;
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe", error);
    // For a program at /opt/game/bin/play, these are /opt/game/bin/assets, /opt/game/assets and
    // "assets" in the working directory. If the link can't be read, the program's path is empty,
    // and all three mean the last one.
    for (const std::filesystem::path& folder :
         {program.parent_path() / "assets", program.parent_path().parent_path() / "assets",
          std::filesystem::path("assets")})
        if (std::filesystem::is_directory(folder, error)) return std::filesystem::absolute(folder).string();
    return {};
}

std::string UsualDataFolder() {
    // A relative path in XDG_DATA_HOME is ignored, as if it weren't set. Without HOME either, the
    // progress goes below the working directory.
    const char* data = std::getenv("XDG_DATA_HOME");
    if (data && *data == '/') return std::string(data) + "/starward-drift";
    const char* home = std::getenv("HOME");
    return std::string(home && *home ? home : ".") + "/.local/share/starward-drift";
}

}  // namespace velmora
