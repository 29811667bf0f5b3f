#pragma once

// The one place that opens shops, and the rewards that follow a purchase. The game stands still while a shop
// is open, and each visit is counted with all that was bought in it, also in shops that were opened from
// within another one.

#include "core/scene/OnlyOne.h"
#include "screens/shops/ConfirmPurchaseUI.h"
#include "ui/Ask.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

class PromoScreenConfig;

class ShopHelper : public OnlyOne<ShopHelper, engine::Component, ShopOpener> {
public:
    void Fields(engine::FieldList& f) {
        f("BoosterShop", BoosterShop), f("DarkMatterShop", DarkMatterShop), f("MineralShop", MineralShop);
        f("PremiumShop", PremiumShop), f("PromoScreen", PromoScreen);
        f("PremiumPurchaseFX", PremiumPurchaseFX), f("NotEnoughCrystals", NotEnoughCrystals);
        f("NoMorePurchases", NoMorePurchases), f("CrystalConfirm", CrystalConfirm),
            f("DarkMatterConfirm", DarkMatterConfirm);
    }

    void OpenShop(ShopType type, const std::string& context) override;
    bool HasShop(ShopType type) const override { return ShopOf(type).IsAssigned(); }
    void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                engine::Callback<> callback) override;
    void OpenPromoShop(bool closeOnToggle, bool withoutFading, engine::Callback<> callback) override;
    void ShowNotEnoughCrystalls(double missing) override;

    // Questions before a purchase; the callback hears whether the player buys. The first three cost crystals.
    void ShowCreditsConfirm(double amount, double cost, const engine::Callback<bool>& callback);
    void ShowDarkMatterConfirm(double amount, double cost, const engine::Callback<bool>& callback);
    void ShowItemConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image, double amount,
                         double cost, const engine::Callback<bool>& callback);
    void ShowDMBoostConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image,
                            const std::string& description, double cost,
                            const engine::Callback<bool>& callback);
    /// There is nothing more to buy.
    void ShowNoMorePurchases();

    /// For whoever opens a shop. One that was left together with all menus, by way of another scene, has
    /// never closed.
    static void BeginVisit(const std::string& context);

private:
    using Shop = ScreenReference<SimpleScreenConfig>;

    /// An unassigned one for a shop that isn't here.
    const Shop& ShopOf(ShopType type) const;
    void OnShopClosed();

    static void Ask(const ScreenReference<ConfirmPurchaseConfig>& question, ConfirmPurchaseConfig purchase);

    Shop BoosterShop, DarkMatterShop, MineralShop, PremiumShop;
    ScreenReference<PromoScreenConfig> PromoScreen;
    ScreenReference<PremiumRewardConfig> PremiumPurchaseFX;
    Question NotEnoughCrystals;
    ScreenReference<SimpleScreenConfig> NoMorePurchases;
    ScreenReference<ConfirmPurchaseConfig> CrystalConfirm, DarkMatterConfirm;
};

}  // namespace velmora::ui
