/*
 * Holds one colour style as a record: Style, Image and Name are required, the other fields are
 * optional. Check looks at the record itself and at the whole list.
 */
#pragma once

// A colour in which the ship's parts can be painted.

#include "core/ShipTypes.h"
#include "core/texts/LocalizableTextProperty.h"
#include "engine/Record.h"
#include "engine/graphics/Sprite.h"

namespace velmora {

class ShipColorStyleConfig : public engine::Record {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Style, Image, Name));
        f(FIELDS(IsDefault, Order, UnlockSector));
    }
    void Check(std::vector<std::string>& complaints) const override;

    ShipColorStyle Style{};
    // Exactly one record may set this; none is reported just like several.
    bool IsDefault = false;
    int32_t Order = 0;
    int32_t UnlockSector = 0;
    std::shared_ptr<engine::Sprite> Image;
    LocalizableTextProperty Name;
};

}  // namespace velmora
