#include "ui/ItemCountUI.h"

#include <utility>

#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/World.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"

using engine::Callback;

namespace velmora {

REGISTER_COMPONENT(ItemCountUI, Phase::Interface);

void ItemCountUI::Reset() {
    ShowCount();
    if (std::exchange(handlersRegistered, true)) return;
    WalletManager::Instance().InventoryChanged += Callback<>::Of<&ItemCountUI::OnInventoryChanged>(this);
    if (Button) Button->Clicked += Callback<TutorialAwareButton&>::Of<&ItemCountUI::OnClicked>(this);
}

void ItemCountUI::onObjectReleased() {
    if (!std::exchange(handlersRegistered, false)) return;
    WalletManager::Instance().InventoryChanged -= Callback<>::Of<&ItemCountUI::OnInventoryChanged>(this);
    if (Button) Button->Clicked -= Callback<TutorialAwareButton&>::Of<&ItemCountUI::OnClicked>(this);
}

void ItemCountUI::SetItemType(ConsumableItemType type) {
    Item = type;
    ShowCount();
    const ItemConfig* config = ItemManager::Instance().GetConfigByType(type);
    if (ItemImage && config) ItemImage->SetSprite(config->SmallImage);
}

void ItemCountUI::ShowCount() {
    easing.reset();
    oldVal = WalletManager::Instance().GetItemCount(Item);
    ShowValue(oldVal);
}

void ItemCountUI::ShowValue(double value) { Text->SetText(util::GameUtil::DoubleToFormatedString(value)); }

void ItemCountUI::OnInventoryChanged() {
    const double count = WalletManager::Instance().GetItemCount(Item);
    easing.emplace(easing ? easing->Current() : oldVal, count, 0.1, util::SplineEasing::Linear);
}

void ItemCountUI::OnUpdate() {
    if (!easing || easing->EndReached()) return;
    easing->Increase(engine::World::Current().FrameTime());
    ShowValue(easing->Current());
}

void ItemCountUI::OnClicked(TutorialAwareButton&) { ShopOpener::Open(ShopType, "Mineral_Shop"); }

}  // namespace velmora
