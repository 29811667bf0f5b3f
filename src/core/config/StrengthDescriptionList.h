#pragma once

// Texts that describe how strong something is, by ranges of its value.

#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

struct StrengthDescription {
    float From = 0;  // both ends included
    float To = 0;
    LocalizableTextProperty Description;

    void Fields(auto& f) { f.Required(FIELDS(From, To, Description)); }
};

class StrengthDescriptionList : public engine::Record {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Descriptions)); }

    /// The description of the first range that contains the value; empty when there is none.
    const std::string& GetStrengthForValue(float value) const;

    std::vector<StrengthDescription> Descriptions;
};

}  // namespace velmora
