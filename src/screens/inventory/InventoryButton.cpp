/*
 * Registers the button that opens the inventory as a component.
 */
#include "screens/inventory/InventoryButton.h"

namespace velmora::ui {
REGISTER_COMPONENT(InventoryButton);
}  // namespace velmora::ui
