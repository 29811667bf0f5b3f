#pragma once

// A panel of the inventory: the items of one kind, what is left of the active one, and the button that uses
// one. Once one is used, the inventory closes, and the player sees what it does.

#include <vector>

#include "screens/inventory/InventoryConfirmOverlay.h"
#include "ui/Ask.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class InventorySubUI : public MenuPanel {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(UseButton, Count, ConfirmScreen, ShopWarning));
        f(FIELDS(Items, TimeLeft, NotStackableWarning));
    }
    void OnActivate() override;
    void OnUpdate() override { ShowState(); }

protected:
    /// How many of its items the player has, all durations together.
    int Held() const;
    /// False while an item is active and another one would be wasted.
    virtual bool CanStart() const { return true; }
    /// What is left of the active item, as a text; empty when none is active.
    virtual std::string WhatIsLeft() const { return {}; }
    virtual std::string StoryOf(ConsumableItemType item) const;
    virtual void Use(ConsumableItemType item) = 0;
    virtual void ShowState();

private:
    void OnUse();
    void OnChosen(std::optional<ConsumableItemType> item);

    std::vector<ConsumableItemType> Items;
    engine::Ref<TutorialAwareButton> UseButton;
    engine::Ref<InventoryItemCountUI> Count;
    engine::Ref<engine::Text> TimeLeft;
    ScreenReference<InventoryConfirmOverlayConfig> ConfirmScreen;
    Question ShopWarning;
    ScreenReference<SimpleScreenConfig> NotStackableWarning;
};

}  // namespace velmora::ui
