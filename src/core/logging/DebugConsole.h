#pragma once

// Shows developers the latest lines of the loggers in the game itself. It is switched off: it destroys its
// object when it is created, and never registers with the LogManager.

#include <deque>
#include <string>

#include "core/logging/LogManager.h"
#include "engine/Component.h"
#include "engine/ui/Text.h"

namespace velmora::logging {

class DebugConsole : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(textObject, maxLines)); }
    void OnCreate() override;

    /// A line in the colour of its severity.
    void LogHandler(LogSeverity severity, const std::string& source, const std::string& text);
    /// Adds the line, and removes the oldest one when there are more than maxLines.
    void logText(std::string text);

private:
    engine::Ref<engine::Text> textObject;
    int32_t maxLines = 0;
    std::deque<std::string> textBuffer;
};

}  // namespace velmora::logging
