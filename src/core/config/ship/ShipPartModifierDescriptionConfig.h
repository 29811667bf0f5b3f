#pragma once

// How the hangar describes what a tier improves. "##1##" in the text stands for the amount.

#include "core/ShipTypes.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"

namespace velmora {

class ShipPartModifierDescriptionConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Type, Description));
        f(FIELDS(IsPercent));
    }
    void Check(std::vector<std::string>& complaints) const override;

    ShipPartModifierType Type{};
    bool IsPercent = false;
    LocalizableTextProperty Description;
};

}  // namespace velmora
