/*
 * Keeps the latest log lines in a queue and rebuilds the whole text from it whenever a line is
 * added. LogHandler wraps a message in its colour and source, and logText stores and shows it.
 */
#include "core/logging/DebugConsole.h"

#include "engine/Object.h"

namespace velmora::logging {

REGISTER_COMPONENT(DebugConsole);

namespace {

const char* ColourTag(LogSeverity severity) {
    switch (severity) {
        case LogSeverity::Debug:
            return "<color=#00f4ff>";
        case LogSeverity::Info:
            return "<color=#00ff00>";
        case LogSeverity::Warning:
            return "<color=#ffff00>";
        case LogSeverity::Error:
            return "<color=#ff0000>";
    }
    return "";
}

}  // namespace

void DebugConsole::OnCreate() { Owner().Destroy(); }

void DebugConsole::LogHandler(LogSeverity severity, const std::string& source, const std::string& text) {
    logText(ColourTag(severity) + ("[" + source) + "] " + text + "</color>");
}

void DebugConsole::logText(std::string text) {
    textBuffer.push_back(std::move(text));
    // One removal is enough, as each call adds one line. With maxLines at 0 the new line itself
    // goes and the text is empty.
    if (static_cast<int64_t>(textBuffer.size()) > maxLines) textBuffer.pop_front();
    std::string all;
    for (const std::string& line : textBuffer) all += line + "\n";
    if (textObject) textObject->SetText(all);
}

}  // namespace velmora::logging
