#pragma once

// Loggers of single classes. The messages that a logger lets through go to the handlers of RegisterLog. The
// game registers none, so they are lost there; ordinary messages use the engine's log instead.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"

namespace velmora::logging {

enum class LogSeverity : int32_t { Debug, Info, Warning, Error };

class LogHub {
public:
    using LogEventHandler = engine::Callback<LogSeverity, const std::string&, const std::string&>;

    /// Severity, the class's name and the message.
    engine::Event<LogSeverity, const std::string&, const std::string&> OnDebugLog;

    void Log(LogSeverity severity, const std::string& source, const std::string& text) const {
        OnDebugLog(severity, source, text);
    }
};

class Logger {
public:
    void Debug(const std::string& text) const { Log(LogSeverity::Debug, text); }
    void Info(const std::string& text) const { Log(LogSeverity::Info, text); }
    void Warn(const std::string& text) const { Log(LogSeverity::Warning, text); }
    void Err(const std::string& text) const { Log(LogSeverity::Error, text); }

private:
    friend class LogManager;
    Logger(std::string_view className, int32_t id, const LogHub& hub);
    bool Passes(LogSeverity severity) const;
    void Log(LogSeverity severity, const std::string& text) const;

    std::string className;  // with its namespace
    std::string source;     // without
    int32_t id;
    std::optional<LogSeverity> minimum;
    const LogHub& hub;
};

class LogManager {
public:
    static LogManager& Instance();

    /// The one logger of that class ("velmora.ads.AdManager"). A new one passes only warnings, not even
    /// errors; an enabled one passes everything.
    Logger& GetLogger(std::string_view className, bool enabled);
    /// These two do nothing for a class whose logger was never requested.
    void EnableLogger(std::string_view className, LogSeverity minimum);
    void DisableLogger(std::string_view className) { EnableLogger(className, LogSeverity::Error); }
    /// Loggers are numbered from 1 in the order in which they were first asked for.
    bool IsEnabledLogger(int32_t id, LogSeverity severity) const;

    void RegisterLog(LogHub::LogEventHandler handler) { hub.OnDebugLog += std::move(handler); }
    void UnregisterLog(const LogHub::LogEventHandler& handler) { hub.OnDebugLog -= handler; }

private:
    Logger* Find(std::string_view className) const;

    LogHub hub;
    std::vector<std::unique_ptr<Logger>> loggers;
};

}  // namespace velmora::logging
