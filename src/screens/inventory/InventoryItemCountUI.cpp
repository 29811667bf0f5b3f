/*
 * Writes the count and picks its colour by whether it is above 0.
 */
#include "screens/inventory/InventoryItemCountUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(InventoryItemCountUI);

void InventoryItemCountUI::Show(int count) {
    Get<LocalizableText>()->SetText(count);
    Get<engine::Text>()->SetColor(count > 0 ? EnabledColor : DisabledColor);
}

}  // namespace velmora::ui
