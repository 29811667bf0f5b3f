#pragma once

// Reads everything under assets/ and finds what a designer, a translator or a programmer has to fix: unknown
// names, missing files, values that make no sense together, ids that exist twice, texts without a
// translation.

#include <string>

#include "engine/Assets.h"

namespace velmora {

struct ContentReport {
    engine::Faults faults;  // sorted by file and line
    int assetCount = 0;

    /// One fault a line, and a sentence at the end.
    std::string Text() const;
};

ContentReport CheckContent();

/// Whether the path leads to a record of that class, or to a template with such a component.
bool IsOfClass(const std::string& path, std::string_view className);

/// Labels look up their text only when they are shown. This reports each "@id" in the JSON that has no text.
void ReportMissingTexts(const engine::Json& json, const engine::FieldReader& reader);

}  // namespace velmora
