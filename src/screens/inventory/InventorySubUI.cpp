/*
 * Takes a tap on the button through to the use of an item. OnUse answers it with a warning, a shop
 * offer or a question that lists the items, and an item chosen there goes on to the subclass's
 * Use. The count, the button's look and the time text are refreshed on activation and again in the
 * updates.
 */
#include "screens/inventory/InventorySubUI.h"

#include "core/config/items/ItemConfig.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"

using engine::Callback;

namespace velmora::ui {

void InventorySubUI::OnActivate() {
    Listen<&InventorySubUI::OnUse>(UseButton->Clicked);
    ShowState();
}

int InventorySubUI::Held() const {
    int held = 0;
    for (const ConsumableItemType item : Items) held += WalletManager::Instance().GetItemCount(item);
    return held;
}

std::string InventorySubUI::StoryOf(ConsumableItemType item) const {
    const ItemConfig* config = ItemManager::Instance().GetConfigByType(item);
    return config ? config->Description.LocalizedText() : std::string();
}

void InventorySubUI::ShowState() {
    const int held = Held();
    Count->Show(held);
    UseButton->Button().LookDisabled(held <= 0 || !CanStart());
    if (TimeLeft) TimeLeft->SetText(WhatIsLeft());
}

void InventorySubUI::OnUse() {
    // Comes before the count: with no item held but one still active, the player gets the warning,
    // not the shop.
    if (!CanStart()) return OpenScreen(NotStackableWarning, kAboveMenu);
    if (Held() <= 0) return OfferBoosters(ShopWarning);
    const auto question = std::make_shared<InventoryConfirmOverlayConfig>();
    for (const ConsumableItemType item : Items) question->Choices.push_back({item, StoryOf(item)});
    question->ClosedCallback =
        Callback<std::optional<ConsumableItemType>>::Of<&InventorySubUI::OnChosen>(this);
    OpenScreen(ConfirmScreen, question, &InventoryConfirmOverlayConfig::ClosedCallback, kAboveMenu);
}

void InventorySubUI::OnChosen(std::optional<ConsumableItemType> item) {
    if (item) Use(*item);
}

}  // namespace velmora::ui
