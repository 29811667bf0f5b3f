#pragma once

// The engine's log. A line can name what it is about (an asset, a file); tests read what was written.

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogLevel { Info, Warning, Error };

void LogInfo(std::string_view line, std::string_view about = {});
void LogWarning(std::string_view line, std::string_view about = {});
void LogError(std::string_view line, std::string_view about = {});

/// Lines below this level are dropped.
void SetLogLevel(LogLevel lowest);

/// Keeps the lines written during its life, instead of printing them.
class LogRecorder {
public:
    struct Line {
        LogLevel level;
        std::string text;
        std::string about;
    };

    LogRecorder();
    ~LogRecorder();
    LogRecorder(const LogRecorder&) = delete;
    LogRecorder& operator=(const LogRecorder&) = delete;

    const std::vector<Line>& Lines() const { return lines; }
    bool Has(std::string_view part) const;
    int Count(LogLevel level) const;

private:
    friend void WriteLog(LogLevel, std::string_view, std::string_view);
    std::vector<Line> lines;
    LogRecorder* outer;
};

}  // namespace engine
