/*
 * Shows one bundle of the shop and sells it. OnActivate fills the panel and listens to the button
 * and to the inventory, so that ShowUse can lock or unlock the button as the player's items
 * change. A confirmed tap goes from OnClicked to Buy; a successful purchase shows reward cards,
 * and OnRewardsTaken may then raise Closed.
 */
#include "screens/shops/BoosterShopItemBundleUI.h"

#include <algorithm>

#include "actions/ShopTransactions.h"
#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/EnumNames.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/ShopStatistics.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(BoosterShopItemBundleUI, Phase::Interface);

void BoosterShopItemBundleUI::OnActivate() {
    Listen<&BoosterShopItemBundleUI::OnClicked>(Button->Clicked());
    Listen<&BoosterShopItemBundleUI::ShowUse>(WalletManager::Instance().InventoryChanged);
    Cost->SetText(util::GameUtil::DoubleToText(ShopItem->Amount));
    ShowItems();
    ShowUse();
    // OnUpdate sets the time only for a timed bundle, so for others the timer is hidden.
    if (Timer) Timer->Owner().SetActive(ShopItem->IsTimed());
}

void BoosterShopItemBundleUI::ShowItems() {
    for (size_t i = 0; i < Items.size(); ++i) {
        // Slots beyond the bundle's items are hidden: with 2 items and 4 slots, slots 2 and 3 go.
        if (i >= ShopItem->Items.size()) {
            Items[i]->Owner().SetActive(false);
            continue;
        }
        const auto& [type, amount] = ShopItem->Items[i];
        Items[i]->Show(ShopBundleConfig::GetConsumable(type), engine::ToInteger<int>(amount));
    }
    // The call of front() below needs at least one item.
    if (ShopItem->Items.empty()) return;
    const ItemConfig* first = ItemManager::Instance().GetConfigByType(
        ShopBundleConfig::GetConsumable(ShopItem->Items.front().Type));
    if (Name && first) Name->SetText(first->Name.LocalizedText());
    if (Description && first) Description->SetText(first->Description.LocalizedText());
}

void BoosterShopItemBundleUI::ShowUse() {
    // One item without use is enough to block the whole bundle; a bundle without items counts as
    // of use.
    const bool isOfUse = std::ranges::all_of(ShopItem->Items, [](const ShopBundleConfig::Entry& entry) {
        return ShipPartBoosterSimulator::IsOfUse(ShopBundleConfig::GetConsumable(entry.Type),
                                                 engine::ToInteger<int>(entry.Amount));
    });
    Button->Get<TutorialAwareButton>()->SetInteractable(isOfUse);
    if (Description) Description->Owner().SetActive(isOfUse);
    if (NoUse) NoUse->SetActive(!isOfUse);
}

void BoosterShopItemBundleUI::OnUpdate() {
    if (Timer && ShopItem->IsTimed()) Timer->SetTime(ShopItem->TimeLeft());
}

void BoosterShopItemBundleUI::OnClicked() {
    if (Button->Tap()) Buy();
}

void BoosterShopItemBundleUI::Buy() {
    // The wallet's notices about the inventory and the crystals are left to the actions of the
    // reward cards, which ShowPurchase sets up.
    if (TransactionDBManager::Instance().ApplyTransaction(
            transaction::BuyShopBundleTransaction(*ShopItem, kTellLater))) {
        statistics::ShopStatistics::Instance().AddPurchase(ShopItem->TrackingId);
        return ShowPurchase();
    }
    // Only a price in crystals leads to an offer of more; after a failed purchase in another
    // currency nothing opens.
    if (ShopItem->Currency == Currency::Crystals) ShopOpener::OfferMissingCrystals(ShopItem->Amount);
}

void BoosterShopItemBundleUI::ShowPurchase() {
    const auto rewards = std::make_shared<PremiumRewardConfig>();
    rewards->Intro = PremiumRewardConfig::IntroType::Purchase;
    // Items of one kind share a card, whatever their durations.
    for (const auto kind : engine::EnumValues<ShopBundleItemCategory>()) {
        const auto found = ShopItem->GetItems(kind);
        // Kinds with a count of 0 get no card, and front() is read only past this check.
        if (found.count > 0)
            rewards->SetItem(found.items.front().first, found.count, [] {
                WalletManager::Instance().NotifyInventoryChanged();
                WalletManager::Instance().NotifyCrystalsDecreased();
            });
    }
    ShopOpener::ShowRewards(rewards, engine::Callback<>::Of<&BoosterShopItemBundleUI::OnRewardsTaken>(this));
}

void BoosterShopItemBundleUI::OnRewardsTaken() {
    if (CloseAfterPurchase) Closed();
}

}  // namespace velmora::ui
