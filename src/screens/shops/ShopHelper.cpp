/*
 * Opens shops, the promotion screen, reward effects and purchase questions on the screens assigned
 * in the scene. Each shop visit is bracketed in the statistics: BeginVisit opens a context before
 * the screen appears, and OnShopClosed closes it again. The confirm methods differ in how they
 * fill a ConfirmPurchaseConfig and in which screen they use, and all end in Ask.
 */
#include "screens/shops/ShopHelper.h"

#include "core/texts/GameUtil.h"
#include "online/tracking/TrackingContext.h"
#include "rules/ItemManager.h"
#include "rules/ShopStatistics.h"
#include "screens/promotions/PromoScreen.h"

using engine::Callback;
using velmora::statistics::ShopStatistics;
using velmora::util::GameUtil::DoubleToFormatedString;

namespace velmora::ui {

REGISTER_COMPONENT(ShopHelper);

const ShopHelper::Shop& ShopHelper::ShopOf(ShopType type) const {
    // Static, because the method returns a reference, which has to outlive the call.
    static const Shop none;
    switch (type) {
        case ShopType::Booster:
            return BoosterShop;
        case ShopType::Premium:
            return PremiumShop;
        case ShopType::DarkMatter:
            return DarkMatterShop;
        case ShopType::Mineral:
            return MineralShop;
        default:
            return none;
    }
}

void ShopHelper::BeginVisit(const std::string& context) {
    ShopStatistics& visit = ShopStatistics::Instance();
    const ScreenController* menus = ScreenController::MenuInstance();
    // With no menu screen open, a visit still on record must be a leftover and is ended. With one
    // open, the new context is added to the running visit, as for a shop opened from within
    // another.
    if (!menus || menus->ScreenCount() == 0) visit.EndVisit();
    visit.OpenContext(context);
}

void ShopHelper::OpenShop(ShopType type, const std::string& context) {
    const Shop& shop = ShopOf(type);
    // Returns before the visit begins, as no screen would ever close its context.
    if (!shop.IsAssigned()) return;
    // Has to come before OpenScreen: the shop's own screen could otherwise count as an open menu,
    // and a leftover visit would go on.
    BeginVisit(context);
    OpenScreen(shop, Callback<>::Of<&ShopHelper::OnShopClosed>(this));
}

void ShopHelper::OnShopClosed() { ShopStatistics::Instance().CloseContext(); }

void ShopHelper::ShowPremiumPurchasedFX(const std::shared_ptr<PremiumRewardConfig>& rewards,
                                        Callback<> callback) {
    // Overwrites the callback in the caller's own config, so a callback set there before is lost.
    rewards->EndedCallback = std::move(callback);
    OpenScreen(PremiumPurchaseFX, rewards, &PremiumRewardConfig::EndedCallback,
               {.Layer = ScreenType::UI_FX_Overlay, .PausesGame = false});
}

void ShopHelper::OpenPromoShop(bool closeOnToggle, bool withoutFading, Callback<> callback) {
    // Set before the check for a screen, so the tracking context changes even when no promotion
    // can be shown.
    TrackingContext::Instance().SetContext(TrackingContext::TrackingContextType::Banner,
                                           closeOnToggle ? "sessionStart" : "ingameBanner");
    // The callback still runs, so that a caller who waits for the promotion to close can go on.
    if (!PromoScreen.IsAssigned()) return callback();
    PromotionManager::Instance().CheckActivePromotion();  // ends those whose offer the player owns by now
    BeginVisit("Promo");
    const auto config = std::make_shared<PromoScreenConfig>();
    config->CloseOnToggle = closeOnToggle;
    config->WithoutFading = withoutFading;
    // The statistics come first: if the callback opened another shop, closing the context
    // afterwards would hit the new shop's context instead of this one.
    config->ClosedCallback = Callback<>::Do(this, [this, callback] {
        OnShopClosed();
        callback();
    });
    OpenScreen(PromoScreen, config, &PromoScreenConfig::ClosedCallback);
}

void ShopHelper::ShowNotEnoughCrystalls(double missing) {
    if (!NotEnoughCrystals.IsAssigned()) return;
    // The namespace is needed, since the member function Ask would otherwise hide the free one.
    velmora::Ask(NotEnoughCrystals,
                 Callback<>::Do(this, [this] { OpenShop(ShopType::Premium, "not_enough_crystalls"); }),
                 {.Text = DoubleToFormatedString(missing), .CanSayYes = HasShop(ShopType::Premium)});
}

void ShopHelper::ShowNoMorePurchases() { OpenScreen(NoMorePurchases, kAboveMenu); }

// ---- questions before a purchase ----

namespace {

// An amount of 5 becomes an x followed by the formatted 5.
std::string Times(double amount) { return "x" + DoubleToFormatedString(amount); }

}  // namespace

// Takes the config by value and moves it into a shared one, since the screen outlasts this call.
// Callers can thus fill a local config and give it away.
void ShopHelper::Ask(const ScreenReference<ConfirmPurchaseConfig>& question, ConfirmPurchaseConfig purchase) {
    OpenScreen(question, std::make_shared<ConfirmPurchaseConfig>(std::move(purchase)),
               &ConfirmPurchaseConfig::EndedCallback, kAboveMenu);
}

void ShopHelper::ShowCreditsConfirm(double amount, double cost, const Callback<bool>& callback) {
    ShowItemConfirm("Credits", ItemManager::Instance().PictureOf(Currency::Credits), amount, cost, callback);
}

void ShopHelper::ShowDarkMatterConfirm(double amount, double cost, const Callback<bool>& callback) {
    ShowItemConfirm("Dark Matter", ItemManager::Instance().PictureOf(Currency::DarkMatter), amount, cost,
                    callback);
}

// The credits and dark matter questions also come through here, with a fixed name and the
// currency's picture. The description is just the amount.
void ShopHelper::ShowItemConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image,
                                 double amount, double cost, const Callback<bool>& callback) {
    ConfirmPurchaseConfig purchase;
    purchase.EndedCallback = callback;
    purchase.Title = name;
    purchase.Description = Times(amount);
    purchase.Cost = util::GameUtil::DoubleToText(cost);
    purchase.Image = std::move(image);
    Ask(CrystalConfirm, std::move(purchase));
}

// A boost has no amount to show, so the caller's description is used as given. The question goes
// to the dark matter screen instead of the crystal one.
void ShopHelper::ShowDMBoostConfirm(const std::string& name, std::shared_ptr<engine::Sprite> image,
                                    const std::string& description, double cost,
                                    const Callback<bool>& callback) {
    ConfirmPurchaseConfig purchase;
    purchase.EndedCallback = callback;
    purchase.Title = name;
    purchase.Description = description;
    purchase.Cost = DoubleToFormatedString(cost);
    purchase.Image = std::move(image);
    Ask(DarkMatterConfirm, std::move(purchase));
}

}  // namespace velmora::ui
