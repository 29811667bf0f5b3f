#pragma once

// Lets the player choose which item of one kind to use, and shows what each would bring. A tap on an item
// that the player doesn't have leads to the shop.

#include <optional>
#include <vector>

#include "screens/inventory/InventoryItemCountUI.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"

namespace velmora::ui {

/// Asks a player without such items whether to open the booster shop.
void OfferBoosters(const Question& question);

class InventoryConfirmOverlayConfig : public ScreenConfig {
public:
    struct Choice {
        ConsumableItemType Item = ConsumableItemType::None;
        std::string Story;
    };
    engine::Callback<std::optional<ConsumableItemType>> ClosedCallback;  // none: cancelled
    std::vector<Choice> Choices;
};

/// A row of the list.
class InventoryChoiceUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(Item, Name, Story, Amount, Button)); }
    engine::Event<ConsumableItemType> Clicked;
    void Show(const InventoryConfirmOverlayConfig::Choice& choice);

    void OnCreate() override;

private:
    void OnClicked() { Clicked(item); }

    engine::Ref<ItemView> Item;
    engine::Ref<engine::Text> Name, Story;
    engine::Ref<InventoryItemCountUI> Amount;
    engine::Ref<TutorialAwareButton> Button;
    ConsumableItemType item = ConsumableItemType::None;
};

class InventoryConfirmOverlay : public ScreenOf<InventoryConfirmOverlayConfig, Dialog> {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(ClickCatcher, Rows, ShopWarning));
        f(FIELDS(CloseButton));
    }
    void OnCreate() override;
    void Show(bool firstTime) override;

private:
    void OnBackKey() override { Cancel(); }
    void Cancel();
    void OnChosen(ConsumableItemType item);

    engine::Ref<engine::Button> ClickCatcher, CloseButton;
    std::vector<engine::Ref<InventoryChoiceUI>> Rows;
    Question ShopWarning;
};

}  // namespace velmora::ui
