#pragma once

// An offer of the booster shop: some items for a price. The second tap on its price buys them.

#include <vector>

#include "core/config/shop/ShopBundleConfig.h"
#include "ui/ConfirmButton.h"
#include "ui/ItemView.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class BoosterShopItemBundleUI : public MenuPanel {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Button, Cost, Items));
        f(FIELDS(ShopItem, Name, Description, Timer, NoUse, CloseAfterPurchase));
    }
    bool IsOnSale() const { return ShopItem->IsActive(); }

    void OnActivate() override;
    void OnUpdate() override;

private:
    void ShowItems();
    void ShowUse();
    void OnClicked();
    void Buy();
    void ShowPurchase();
    void OnRewardsTaken();

    std::shared_ptr<ShopBundleConfig> ShopItem;
    engine::Ref<ConfirmButton> Button;
    engine::Ref<engine::Text> Cost;
    std::vector<engine::Ref<ItemView>> Items;
    engine::Ref<engine::Text> Name, Description;  // of the first item
    engine::Ref<engine::Object> NoUse;            // replaces the description when an item has no use
    engine::Ref<LocalizableText> Timer;           // what is left of a sale
    bool CloseAfterPurchase = true;
};

}  // namespace velmora::ui
