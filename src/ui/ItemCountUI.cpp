/*
 * Shows the wallet's count of one item. Reset writes the number at once and subscribes to the
 * wallet and the button. After that, a change of the inventory sets a new target, and OnUpdate
 * moves the shown value towards it each frame. onObjectReleased ends both subscriptions.
 */
#include "ui/ItemCountUI.h"

#include <utility>

#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/World.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"

namespace velmora {

REGISTER_COMPONENT(ItemCountUI, Phase::Interface);

void ItemCountUI::Reset() {
    ShowCount();
    // OnStart and other callers may both run Reset; the flag keeps the handlers from being added
    // twice.
    if (std::exchange(handlersRegistered, true)) return;
    WalletManager::Instance().InventoryChanged.Add<&ItemCountUI::OnInventoryChanged>(this);
    if (Button) Button->Clicked.Add<&ItemCountUI::OnClicked>(this);
}

void ItemCountUI::onObjectReleased() {
    // OnDestroy comes here too, and after an earlier release there is nothing left to remove.
    if (!std::exchange(handlersRegistered, false)) return;
    WalletManager::Instance().InventoryChanged.Remove<&ItemCountUI::OnInventoryChanged>(this);
    if (Button) Button->Clicked.Remove<&ItemCountUI::OnClicked>(this);
}

void ItemCountUI::SetItemType(ConsumableItemType type) {
    Item = type;
    ShowCount();
    const ItemConfig* config = ItemManager::Instance().GetConfigByType(type);
    // Without a config the former sprite stays.
    if (ItemImage && config) ItemImage->SetSprite(config->SmallImage);
}

void ItemCountUI::ShowCount() {
    count.Set(WalletManager::Instance().GetItemCount(Item));
    ShowValue(count.Value());
}

void ItemCountUI::ShowValue(double value) { Text->SetText(util::GameUtil::DoubleToFormatedString(value)); }

void ItemCountUI::OnInventoryChanged() { count.To(WalletManager::Instance().GetItemCount(Item), 0.1); }

void ItemCountUI::OnUpdate() {
    count.Move(engine::World::Current().FrameTime(), [this](double now) { ShowValue(now); });
}

void ItemCountUI::OnClicked() { ShopOpener::Open(ShopType, "Mineral_Shop"); }

}  // namespace velmora
