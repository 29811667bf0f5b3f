/*
 * Switches between two tabs, one for ship parts and one for items. Both tab buttons and Show go
 * through SwitchTab, which records the tab so that Serialize can store it.
 */
#include "screens/shops/BoosterShopScreen.h"

#include "screens/shops/BoosterShopItemBundleUI.h"

namespace velmora::ui {

REGISTER_COMPONENT(BoosterShopScreen);

void BoosterShopScreen::OnCreate() {
    MenuScreen::OnCreate();
    WhenTapped<&BoosterShopScreen::ShowItems>(ItemsTabButton, this);
    WhenTapped<&BoosterShopScreen::ShowShipParts>(ShipPartTabButton, this);
}

void BoosterShopScreen::Show(bool firstTime) { SwitchTab(firstTime ? Tab::ShipParts : currentTab); }

void BoosterShopScreen::SwitchTab(Tab tab) {
    currentTab = tab;
    const bool isItems = tab == Tab::Items;
    // The button of the open tab is disabled, so only the other tab can be chosen.
    ItemsTabButton->SetInteractable(!isItems);
    ShipPartTabButton->SetInteractable(isItems);
    ShipPartTab->SetActive(!isItems);
    // Done before the tab itself is activated, so that bundles off sale don't appear with it.
    ItemsTab->ForEachInChildren<BoosterShopItemBundleUI>(
        [](const BoosterShopItemBundleUI& bundle) { bundle.Owner().SetActive(bundle.IsOnSale()); });
    ItemsTab->SetActive(isItems);
}

SerializableData BoosterShopScreen::Serialize() {
    SerializableData data(1);
    data.PushInt(static_cast<int32_t>(currentTab));
    return data;
}

void BoosterShopScreen::Deserialize(SerializableData data) {
    // Items is stored as 1; any other number falls back to ShipParts.
    currentTab = data.ReadInt() == static_cast<int32_t>(Tab::Items) ? Tab::Items : Tab::ShipParts;
}

}  // namespace velmora::ui
