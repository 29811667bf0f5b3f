#pragma once

// Exchanges scrap for another item at a fixed rate. The new item flies to its place in the HUD.

#include "core/ItemTypes.h"
#include "ui/Highlight.h"
#include "ui/ItemView.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ScrapConverterUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Item, Name, ScrapAmountLabel));
        f(FIELDS(ButtonHighlight, ScrapAmount, ResultItem, ResultAmount, NoUse));
    }
    void OnActivate() override;
    void OnUpdate() override;

private:
    void ShowUse();
    void OnClicked();

    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<Highlight> ButtonHighlight;
    engine::Ref<ItemView> Item;
    engine::Ref<engine::Text> Name, ScrapAmountLabel;
    int ScrapAmount = 0;
    ConsumableItemType ResultItem = ConsumableItemType::None;
    int ResultAmount = 1;
    engine::Ref<engine::Object> NoUse;  // says that the player has enough of it
    bool isOfUse = true;
};

}  // namespace velmora::ui
