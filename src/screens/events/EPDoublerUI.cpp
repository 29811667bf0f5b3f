/*
 * Switches between the number of doublers and the shop button, and refreshes on activation, on a
 * new event and on each inventory change.
 */
#include "screens/events/EPDoublerUI.h"

#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

REGISTER_COMPONENT(EPDoublerUI);

void EPDoublerUI::SetConfig(std::shared_ptr<EventConfig> event) {
    Config = std::move(event);
    ShowCount();
}

void EPDoublerUI::OnActivate() {
    Listen<&EPDoublerUI::OnShop>(ShopButton->Clicked);
    Listen<&EPDoublerUI::ShowCount>(WalletManager::Instance().InventoryChanged);
    ShowCount();
}

void EPDoublerUI::ShowCount() {
    // Without an event the count is 0, so the shop button shows until SetConfig is called.
    const int count = Config ? WalletManager::Instance().GetItemCount(Config->EPDoubler) : 0;
    ActiveGroup->SetActive(count > 0);
    BuyGroup->SetActive(count <= 0);
    CountLabel->SetText(count);
}

void EPDoublerUI::OnShop() { ShopOpener::Open(ShopType::Booster, "EPDoubler"); }

}  // namespace velmora::ui
