/*
 * Offers one of two ways to pay for a bounty rush and passes the answer to the config's callback.
 * It takes neither items nor crystals itself.
 */
#include "screens/inventory/InventoryConfirmBountyRushOverlay.h"

#include "core/texts/GameUtil.h"

namespace velmora::ui {

REGISTER_COMPONENT(InventoryConfirmBountyRushOverlay);

void InventoryConfirmBountyRushOverlay::OnCreate() {
    WhenTapped<&InventoryConfirmBountyRushOverlay::Cancel>(ClickCatcher, this);
    WhenTapped<&InventoryConfirmBountyRushOverlay::Start>(UseItemButton, this);
    // Both buttons answer true; the caller knows the way of paying from the CrystalMode it has
    // set.
    WhenTapped<&InventoryConfirmBountyRushOverlay::Start>(BuyButton, this);
}

void InventoryConfirmBountyRushOverlay::Init(const ScreenConfigPtr& opened) {
    ScreenOf::Init(opened);
    UseItemButton->Owner().SetActive(!config->CrystalMode);
    BuyButton->Owner().SetActive(config->CrystalMode);
    (config->CrystalMode ? Cost : ItemCount)->SetText(util::GameUtil::DoubleToFormatedString(config->Cost));
}

}  // namespace velmora::ui
