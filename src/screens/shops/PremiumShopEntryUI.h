#pragma once

// An offer of the crystal shop. While a promotion has something better, that is sold in its place.

#include "core/config/shop/PremiumShopItemConfig.h"
#include "screens/shops/StoreButton.h"

namespace velmora::ui {

class PremiumShopEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(PurchaseButton, CrytsalLabel));
        f(FIELDS(PremiumShopItem));
    }
    void OnActivate() override;

private:
    void ShowOffer();

    std::shared_ptr<PremiumShopItemConfig> PremiumShopItem;
    engine::Ref<StoreButton> PurchaseButton;
    engine::Ref<engine::Text> CrytsalLabel;
};

}  // namespace velmora::ui
