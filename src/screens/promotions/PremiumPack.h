#pragma once

// An offer for real money that a promotion brings: what it holds, its price, and the button that buys it.

#include "core/config/shop/PremiumShopItemConfig.h"
#include "screens/promotions/PackContents.h"
#include "screens/promotions/PromoBanner.h"
#include "screens/shops/StoreButton.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

class PremiumPack : public PromoBanner {
public:
    void Fields(engine::FieldList& f) {
        PromoBanner::Fields(f);
        f.Required(FIELDS(BuyButton));
        f(FIELDS(PremiumItem, Contents));
    }
    void OnActivate() override;

protected:
    std::shared_ptr<PremiumShopItemConfig> PremiumItem;

private:
    void OnBought() { Closed(); }
    void OnPaid(const PremiumShopItemConfig& item);

    engine::Ref<StoreButton> BuyButton;
    engine::Ref<PackContents> Contents;
};

/// As much dark matter as the next boosts will cost once the player has spent what they have.
class DarkMatterPack : public PremiumPack {
public:
    void Fields(engine::FieldList& f) {
        PremiumPack::Fields(f);
        f.Required(FIELDS(DarkMatterAmount, DarkMatterPackageCount));
    }
    void OnActivate() override;

private:
    void onBoostsChanged();

    engine::Ref<LocalizableText> DarkMatterAmount, DarkMatterPackageCount;
};

}  // namespace velmora::ui
