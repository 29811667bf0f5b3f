#pragma once

// The row of colours in the hangar.

#include "core/ShipTypes.h"
#include "engine/Template.h"
#include "screens/hangar/ShipColorEntryUI.h"
#include "ui/GlidingList.h"
#include "ui/Highlight.h"
#include "ui/PooledList.h"

namespace velmora::ui {

class ColorSelectionUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(List, Content, ColorEntry, Warning, WarningText)); }
    engine::Event<const ShipColorStyleConfig&> ColorSelected;
    /// Marks the ship's current colour, and scrolls to it.
    void SelectColor(ShipColorStyle style);

    void OnStart() override;

private:
    void OnClicked(const ShipColorStyleConfig& color);
    void Mark(ShipColorStyle style);

    engine::Ref<GlidingList> List;
    engine::Ref<engine::Object> Content;
    std::shared_ptr<engine::Template> ColorEntry;
    engine::Ref<Highlight> Warning;  // the colour is still locked
    engine::Ref<LocalizableText> WarningText;

    PooledList<ShipColorEntryUI> items;
    ShipColorStyle selectedStyle = ShipColorStyle::Black;
};

}  // namespace velmora::ui
