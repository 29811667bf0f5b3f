/*
 * Declares the record that gives a boost type its picture and texts. Fields() reads them, and
 * Check() compares the record with all others of its kind.
 */
#pragma once

// How a boost looks and what it is called.

#include "core/BoostTypes.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class BoostDefinitionConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Type, Image, Name));
        f(FIELDS(Description));
    }
    void Check(std::vector<std::string>& complaints) const override;

    // Must differ in each record, or Check() complains.
    BoostType Type{};
    std::shared_ptr<engine::Sprite> Image;
    LocalizableTextProperty Name;
    LocalizableTextProperty Description;
};

}  // namespace velmora
