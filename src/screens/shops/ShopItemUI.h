#pragma once

// An item with its price and a buy button. A tap only raises ItemBuyed; the listener sells the item.

#include "core/config/shop/ShopItemConfig.h"
#include "engine/ui/Text.h"
#include "ui/Highlight.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ShopItemUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Config, BuyButton, CurrencyAmount));
        f(FIELDS(ItemAmount, IdleCreditsAmount, Highlight));
    }
    engine::Event<const ShopItemConfig&> ItemBuyed;

    void OnActivate() override;
    void OnUpdate() override;

private:
    void OnClicked();
    /// Shows how many credits that many offline hours would bring now.
    void ShowIdleCredits();

    std::shared_ptr<ShopItemConfig> Config;
    engine::Ref<TutorialAwareButton> BuyButton;
    engine::Ref<engine::Text> CurrencyAmount, IdleCreditsAmount;
    engine::Ref<LocalizableText> ItemAmount;
    engine::Ref<velmora::Highlight> Highlight;
};

}  // namespace velmora::ui
