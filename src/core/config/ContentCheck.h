#pragma once

// Reads everything under assets/ and finds what a designer, a translator or a programmer has to mend: unknown
// names, missing files, values that make no sense together, ids that exist twice, texts without a
// translation.
//
// A template that says "unfinished": true stands in for one that is still to come. It is counted, no fault.

#include <string>
#include <vector>

#include "engine/Assets.h"

namespace velmora {

struct ContentReport {
    engine::Faults faults;  // sorted by file and line
    std::vector<std::string> unfinished;
    int assetCount = 0;

    /// One fault a line, and a sentence at the end.
    std::string Text() const;
};

ContentReport CheckContent();

/// Whether a record of that class lies there, or a template with such a component.
bool IsOfClass(const std::string& path, std::string_view className);

/// Labels look for their text only when they are shown. This reports each "@id" in there that has none.
void ReportMissingTexts(const engine::Json& json, const engine::FieldReader& reader);

}  // namespace velmora
