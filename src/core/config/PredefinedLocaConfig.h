#pragma once

// A text that code asks for by its id.

#include "core/HasUUID.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

class PredefinedLocaConfig : public engine::Record, public HasUUID {
public:
    void Fields(engine::FieldList& f) {
        f.Own(FIELDS(id));
        f.Required(FIELDS(Text));
    }
    const std::string& GetUUID() const override { return id; }

    std::string id;
    LocalizableTextProperty Text;
};

}  // namespace velmora
