/*
 * Keeps one tab selected: its button is off, the others are on, and SelectionChanged follows. A
 * tab's index is its ShipPartType value, so both orders must match.
 */
#include "screens/hangar/ShipPartTypeSelectionUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartTypeSelectionUI);

void ShipPartTypeSelectionUI::OnCreate() {
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i].button->Clicked.Add(this, [this, i] { Select(static_cast<ShipPartType>(i)); });
    // This fires SelectionChanged during creation; later listeners have to read SelectedType.
    Select(ShipPartType::Wing);
}

void ShipPartTypeSelectionUI::Select(ShipPartType type) {
    selectedType = type;
    for (size_t i = 0; i < tabs.size(); ++i)
        tabs[i].button->SetInteractable(static_cast<ShipPartType>(i) != type);
    SelectionChanged(type);
}

void ShipPartTypeSelectionUI::SetNewBadge(ShipPartType type, bool visible) {
    const auto index = static_cast<size_t>(type);
    if (index < tabs.size()) tabs[index].badge->SetActive(visible);
}

}  // namespace velmora::ui
