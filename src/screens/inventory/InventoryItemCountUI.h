#pragma once

// How many of an item the player has. A count of 0 has a colour of its own.

#include "ui/LocalizableText.h"

namespace velmora::ui {

class InventoryItemCountUI : public engine::Component {
public:
    using Needs = LocalizableText;

    void Fields(engine::FieldList& f) { f.Required(FIELDS(EnabledColor, DisabledColor)); }
    void Show(int count);

private:
    engine::vec4 EnabledColor{1}, DisabledColor{1};
};

}  // namespace velmora::ui
