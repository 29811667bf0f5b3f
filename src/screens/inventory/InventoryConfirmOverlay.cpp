/*
 * Fills the rows with the config's choices and reports the chosen item, or none for a cancel,
 * through the callback. A tap runs from the row's button through Clicked to OnChosen, which asks
 * the wallet again before it accepts the item.
 */
#include "screens/inventory/InventoryConfirmOverlay.h"

#include "core/config/items/ItemConfig.h"
#include "rules/ItemManager.h"
#include "rules/TutorialManager.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(InventoryChoiceUI);
REGISTER_COMPONENT(InventoryConfirmOverlay);

void OfferBoosters(const Question& question) {
    Ask(question, Callback<>::Do([] { ShopOpener::Open(ShopType::Booster, "Inventory"); }),
        {.CanSayYes = ShopOpener::CanOpen(ShopType::Booster)});
}

void InventoryChoiceUI::OnCreate() { Button->Clicked.Add<&InventoryChoiceUI::OnClicked>(this); }

void InventoryChoiceUI::Show(const InventoryConfirmOverlayConfig::Choice& choice) {
    item = choice.Item;
    const int held = WalletManager::Instance().GetItemCount(item);
    Item->Show(item, 1);
    if (const ItemConfig* config = ItemManager::Instance().GetConfigByType(item))
        Name->SetText(config->Name.LocalizedText());
    Story->SetText(choice.Story);
    Amount->Show(held);
    // Only the look changes: a tap on an item with a count of 0 must still reach OnChosen, which
    // offers the shop.
    Button->Button().LookDisabled(held <= 0);
}

void InventoryConfirmOverlay::OnCreate() {
    WhenTapped<&InventoryConfirmOverlay::Cancel>(ClickCatcher, this);
    WhenTapped<&InventoryConfirmOverlay::Cancel>(CloseButton, this);
    for (const auto& row : Rows) row->Clicked.Add<&InventoryConfirmOverlay::OnChosen>(this);
}

void InventoryConfirmOverlay::Show(bool) {
    for (size_t i = 0; i < Rows.size(); ++i) {
        // With four rows and two choices, rows 0 and 1 are filled and rows 2 and 3 hidden. Choices
        // beyond the last row don't appear.
        const bool isNeeded = i < config->Choices.size();
        Rows[i]->Owner().SetActive(isNeeded);
        if (isNeeded) Rows[i]->Show(config->Choices[i]);
    }
}

void InventoryConfirmOverlay::OnChosen(ConsumableItemType item) {
    // The callback isn't called here, so the choice remains open.
    if (WalletManager::Instance().GetItemCount(item) <= 0) return OfferBoosters(ShopWarning);
    CallOnce(config->ClosedCallback, std::optional(item));
}

void InventoryConfirmOverlay::Cancel() {
    // The back key, the close button and the click catcher all end up here, so a tutorial can
    // block every one of them with this one name.
    if (TutorialManager::Instance().IsButtonAllowed("CLICKCATCHER"))
        CallOnce(config->ClosedCallback, std::optional<ConsumableItemType>());
}

}  // namespace velmora::ui
