#pragma once

// An offer that each player can buy once. After the purchase, a thank-you text takes its place.

#include "core/config/shop/PremiumShopItemConfig.h"
#include "screens/promotions/PackContents.h"
#include "screens/shops/StoreButton.h"
#include "ui/MenuScreen.h"

namespace velmora::ui {

class OneTimePremiumPack : public MenuPanel {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(PremiumItem, BuyButton, TrackingName, Contents, SoldOutGroup, BuyableGroup));
        f(FIELDS(CloseAfterPurchase));
    }
    void OnActivate() override;

private:
    void ShowOffer();
    /// Also called for a purchase that was paid some time ago.
    void OnPurchase(const PremiumShopItemConfig& item);
    void OnBought();
    void Track(const char* what) const;

    std::shared_ptr<PremiumShopItemConfig> PremiumItem;
    engine::Ref<StoreButton> BuyButton;
    std::string TrackingName;
    bool CloseAfterPurchase = true;
    engine::Ref<PackContents> Contents;
    engine::Ref<engine::Object> SoldOutGroup, BuyableGroup;
};

}  // namespace velmora::ui
