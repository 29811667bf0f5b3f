#pragma once

// An offer of the booster shop: the player pays tokens for fragments of random ship parts, one at a time or
// several at once.

#include "core/ItemTypes.h"
#include "engine/ui/Image.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ShipPartTokenBoosterUI : public engine::Component {
public:
    /// Which parts it draws from.
    enum class ShipPartBoosterType : int32_t { Common, Advanced, Elite };

    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button1, Button10));
        f(FIELDS(Type, Token, SingleCost, MultiDrawCount, MultiDrawCost, Story, Complete));
    }
    void OnActivate() override;

private:
    void onButton1() { Draw(1, SingleCost); }
    void onButton10() { Draw(MultiDrawCount, MultiDrawCost); }
    void Draw(int fragments, double cost);
    void UpdateButtons();

    ShipPartBoosterType Type = ShipPartBoosterType::Common;
    ConsumableItemType Token = ConsumableItemType::None;
    engine::Ref<TutorialAwareButton> Button1, Button10;
    double SingleCost = 1;
    int32_t MultiDrawCount = 10;
    double MultiDrawCost = 10;
    engine::Ref<engine::Object> Story, Complete;  // what a token gives, or that no parts are left
};

}  // namespace velmora::ui
