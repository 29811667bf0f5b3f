/*
 * Sends a log line either to the recorder created last or, without one, to stderr after a check
 * against the lowest level. Recorders chain through their outer pointers, so they have to end in
 * the reverse order of their creation.
 */
#include "engine/Log.h"

#include <algorithm>
#include <cstdio>

namespace engine {

namespace {
LogRecorder* recorder = nullptr;
LogLevel lowestLevel = LogLevel::Info;
}  // namespace

void WriteLog(LogLevel level, std::string_view line, std::string_view about) {
    // Recorders get lines of each level, since the level check comes after this return.
    if (recorder) {
        recorder->lines.push_back({level, std::string(line), std::string(about)});
        return;
    }
    if (level < lowestLevel) return;
    // Indexed by the level's number, so the order has to match LogLevel. LogWarning("too big",
    // "a.png") prints "a.png: warning: too big".
    static constexpr const char* marks[] = {"", "warning: ", "error: "};
    std::string text(about);
    if (!about.empty()) text += ": ";
    text.append(marks[static_cast<int>(level)]).append(line).append("\n");
    std::fwrite(text.data(), 1, text.size(), stderr);
}

void LogInfo(std::string_view line, std::string_view about) { WriteLog(LogLevel::Info, line, about); }
void LogWarning(std::string_view line, std::string_view about) { WriteLog(LogLevel::Warning, line, about); }
void LogError(std::string_view line, std::string_view about) { WriteLog(LogLevel::Error, line, about); }
void SetLogLevel(LogLevel lowest) { lowestLevel = lowest; }

LogRecorder::LogRecorder() : outer(recorder) { recorder = this; }
LogRecorder::~LogRecorder() { recorder = outer; }

bool LogRecorder::Has(std::string_view part) const {
    return std::any_of(lines.begin(), lines.end(),
                       [&](const Line& line) { return line.text.find(part) != std::string::npos; });
}

int LogRecorder::Count(LogLevel level) const {
    return static_cast<int>(
        std::count_if(lines.begin(), lines.end(), [&](const Line& line) { return line.level == level; }));
}

}  // namespace engine
