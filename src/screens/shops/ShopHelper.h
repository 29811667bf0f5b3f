#pragma once

// Opens all shops, and the reward sequences after purchases. The game is paused while a shop is open. The
// statistics record each visit with everything that was bought, also in shops that were opened from within
// another one.

#include "core/scene/OnlyOne.h"
#include "screens/shops/ConfirmPurchaseUI.h"
#include "ui/Ask.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

class PromoScreenConfig;

class ShopHelper : public OnlyOne<ShopHelper, engine::Component, ShopOpener> {
public:
    void Fields(engine::FieldList& f) {
        f(FIELDS(BoosterShop, DarkMatterShop, MineralShop, PremiumShop, PromoScreen, PremiumPurchaseFX,
                 NotEnoughCrystals, NoMorePurchases, CrystalConfirm, DarkMatterConfirm));
    }

    void OpenShop(ShopType type, const std::string& context) override;
    bool HasShop(ShopType type) const override { return ShopOf(type).IsAssigned(); }
    void ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                engine::Callback<> callback) override;
    void OpenPromoShop(bool closeOnToggle, bool withoutFading, engine::Callback<> callback) override;
    void ShowNotEnoughCrystalls(double missing) override;

    // Questions before a purchase; the callback gets whether the player buys. The first three cost crystals.
    void ShowCreditsConfirm(double amount, double cost, const engine::Callback<bool>& callback);
    void ShowDarkMatterConfirm(double amount, double cost, const engine::Callback<bool>& callback);
    void ShowItemConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image, double amount,
                         double cost, const engine::Callback<bool>& callback);
    void ShowDMBoostConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image,
                            const std::string& description, double cost,
                            const engine::Callback<bool>& callback);
    void ShowNoMorePurchases();

    /// To be called when a shop opens: begins to record the visit. It also ends an earlier visit whose shop
    /// was never closed, since the player left it by a change of scene.
    static void BeginVisit(const std::string& context);

private:
    using Shop = ScreenReference<SimpleScreenConfig>;

    /// Unassigned when this scene has no such shop.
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
