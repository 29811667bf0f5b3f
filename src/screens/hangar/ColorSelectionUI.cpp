/*
 * Builds one entry per colour and keeps the chosen style in selectedStyle. SelectColor is the way
 * in from outside and also scrolls, while a tap only marks the colour and raises ColorSelected.
 */
#include "screens/hangar/ColorSelectionUI.h"

#include <algorithm>

#include "core/config/ship/ShipColorStyleConfig.h"
#include "rules/ShipPartManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ColorSelectionUI);

void ColorSelectionUI::OnStart() {
    for (const ShipColorStyleConfig* color : ShipPartManager::Instance().GetColors()) {
        auto* entry = items.Add(ColorEntry, *Content);
        if (!entry) return;
        entry->SetConfig(*color);
        Listen<&ColorSelectionUI::OnClicked>(entry->Clicked);
    }
    // SelectColor may have been called before the entries existed; this applies the remembered
    // style to them.
    SelectColor(selectedStyle);
}

void ColorSelectionUI::Mark(ShipColorStyle style) {
    selectedStyle = style;
    for (const auto& entry : items) entry->SetSelected(entry->Config()->Style == style);
}

void ColorSelectionUI::SelectColor(ShipColorStyle style) {
    Mark(style);
    const auto worn =
        std::ranges::find_if(items, [&](const auto& entry) { return entry->Config()->Style == style; });
    // A style without an entry scrolls to the start of the row.
    List->GlideTo(worn == items.end() ? 0 : static_cast<size_t>(worn - items.begin()), items.size());
}

void ColorSelectionUI::OnClicked(const ShipColorStyleConfig& color) {
    const auto tapped =
        std::ranges::find_if(items, [&](const auto& entry) { return entry->Config() == &color; });
    // A tap on a locked colour shows the sector that unlocks it and leaves the selection as it
    // was.
    if (tapped != items.end() && (*tapped)->IsLocked()) {
        WarningText->SetText(color.UnlockSector);
        return Warning->Pulse({});
    }
    Mark(color.Style);
    ColorSelected(color);
}

}  // namespace velmora::ui
