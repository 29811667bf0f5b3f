#pragma once

// Which of them shall it be? Lists the items of one kind with what each would bring. One that the player
// doesn't have leads to the shop.

#include <optional>
#include <vector>

#include "screens/inventory/InventoryItemCountUI.h"
#include "ui/Ask.h"
#include "ui/ItemView.h"

namespace velmora::ui {

/// There is none left: does the player want to buy some?
void OfferBoosters(const Question& question);

class InventoryConfirmOverlayConfig : public ScreenConfig {
public:
    struct Choice {
        ConsumableItemType Item = ConsumableItemType::None;
        std::string Story;
    };
    engine::Callback<std::optional<ConsumableItemType>> ClosedCallback;  // none: not now
    std::vector<Choice> Choices;
};

/// A line of it.
class InventoryChoiceUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Item", Item), f.Required("Name", Name), f.Required("Story", Story);
        f.Required("Amount", Amount), f.Required("Button", Button);
    }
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
        f.Required("ClickCatcher", ClickCatcher), f("CloseButton", CloseButton);
        f.Required("Rows", Rows), f.Required("ShopWarning", ShopWarning);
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
