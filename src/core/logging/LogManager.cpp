/*
 * Keeps one logger for each class name and filters messages by the logger's own minimum severity.
 * What passes goes to the one hub that the manager owns and all its loggers refer to.
 */
#include "core/logging/LogManager.h"

namespace velmora::logging {

// The source is what follows the last dot: "AdManager" for "velmora.ads.AdManager". Without a dot,
// rfind gives npos, which wraps to 0 when 1 is added, and the whole name is kept.
Logger::Logger(std::string_view className, int32_t id, const LogHub& hub)
    : className(className), source(className.substr(className.rfind('.') + 1)), id(id), hub(hub) {}

bool Logger::Passes(LogSeverity severity) const {
    return minimum ? severity >= *minimum : severity == LogSeverity::Warning;
}

void Logger::Log(LogSeverity severity, const std::string& text) const {
    if (Passes(severity)) hub.Log(severity, source, text);
}

LogManager& LogManager::Instance() {
    static LogManager manager;
    return manager;
}

Logger* LogManager::Find(std::string_view className) const {
    for (const auto& logger : loggers)
        if (logger->className == className) return logger.get();
    return nullptr;
}

Logger& LogManager::GetLogger(std::string_view className, bool enabled) {
    Logger* logger = Find(className);
    if (!logger) {
        // The id is the index plus 1, which IsEnabledLogger relies on, so loggers must never be
        // removed or reordered.
        const auto id = static_cast<int32_t>(loggers.size()) + 1;
        loggers.push_back(std::unique_ptr<Logger>(new Logger(className, id, hub)));
        logger = loggers.back().get();
    }
    if (enabled) logger->minimum = LogSeverity::Debug;
    return *logger;
}

void LogManager::EnableLogger(std::string_view className, LogSeverity minimum) {
    if (Logger* logger = Find(className)) logger->minimum = minimum;
}

bool LogManager::IsEnabledLogger(int32_t id, LogSeverity severity) const {
    return id >= 1 && static_cast<size_t>(id) <= loggers.size() && loggers[id - 1]->Passes(severity);
}

}  // namespace velmora::logging
