#pragma once

// One thing with its price. It only tells that the player wants it; whoever listens sells it.

#include "core/config/shop/ShopItemConfig.h"
#include "engine/ui/Text.h"
#include "ui/Highlight.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class ShopItemUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Config", Config), f.Required("BuyButton", BuyButton);
        f.Required("CurrencyAmount", CurrencyAmount), f("ItemAmount", ItemAmount);
        f("IdleCreditsAmount", IdleCreditsAmount), f("Highlight", Highlight);
    }
    engine::Event<const ShopItemConfig&> ItemBuyed;

    void OnActivate() override;
    void OnUpdate() override;

private:
    void OnClicked();
    /// What so many hours without the player bring at the moment.
    void ShowIdleCredits();

    std::shared_ptr<ShopItemConfig> Config;
    engine::Ref<TutorialAwareButton> BuyButton;
    engine::Ref<engine::Text> CurrencyAmount, IdleCreditsAmount;
    engine::Ref<LocalizableText> ItemAmount;
    engine::Ref<velmora::Highlight> Highlight;
};

}  // namespace velmora::ui
