/*
 * Derives the look of the button from the offered item, the store's product for it and the boosts
 * that the player owns. ShowProduct works everything out anew, so it can run after an offer, on
 * activation, when the store is ready or after a purchase, in whatever order these come. A tap
 * passes the item to the Checkout together with OnTaken, which raises Bought.
 */
#include "screens/shops/StoreButton.h"

#include "core/config/shop/PremiumShopItemConfig.h"
#include "rules/BoostManager.h"
#include "rules/PremiumShopManager.h"
#include "screens/shops/Checkout.h"

namespace velmora::ui {

REGISTER_COMPONENT(StoreButton);

void StoreButton::OnActivate() {
    Listen<&StoreButton::OnClicked>(Get<TutorialAwareButton>()->Clicked);
    Listen<&StoreButton::ShowProduct>(PremiumShopManager::Instance().StoreInitialized);
    Listen<&StoreButton::ShowProduct>(PremiumShopManager::Instance().PurchaseSucceeded);
    ShowProduct();
}

void StoreButton::Offer(std::shared_ptr<const PremiumShopItemConfig> item) {
    offered = std::move(item);
    ShowProduct();
}

void StoreButton::ShowProduct() {
    const PremiumShopManager& store = PremiumShopManager::Instance();
    // Null without an offer or without a matching product; the button is then disabled and its
    // price empty.
    const StoreProduct* product = offered ? store.GetStoreProduct(*offered) : nullptr;
    const StoreProduct* original =
        product && offered->Original ? store.GetStoreProduct(*offered->Original) : nullptr;
    // A permanent boost has no effect when it is bought again.
    const bool isSoldOut =
        !offered || BoostManager::Instance().HasPremiumBoost(offered->GetPremiumBoostType());
    SoldOut->SetActive(isSoldOut);
    Get<TutorialAwareButton>()->SetInteractable(product && !isSoldOut);
    // Without an offer there is no price to wait for, so the spinner stays off even while the
    // store isn't ready.
    LoadingSpinner->SetActive(offered && !store.IsInitialized());
    Price->SetText(product ? product->LocalizedPriceString : "");
    OldPrice->Owner().SetActive(original != nullptr);
    if (original) OldPrice->SetText(original->LocalizedPriceString);
}

void StoreButton::OnClicked() {
    if (Checkout* checkout = Checkout::Instance(); checkout && offered)
        checkout->Buy(offered, engine::Callback<>::Of<&StoreButton::OnTaken>(this));
}

}  // namespace velmora::ui
