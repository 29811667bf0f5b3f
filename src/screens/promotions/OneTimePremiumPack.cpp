/*
 * Offers one premium item and replaces the offer with the sold-out group once the wallet counts a
 * purchase of it. A sale is reported in two ways: PurchaseSucceeded leads to a tracking
 * transaction and a fresh look at the wallet, while the button's Bought leads to the tracking
 * event and, if so configured, closes the panel.
 */
#include "screens/promotions/OneTimePremiumPack.h"

#include "actions/TrackingTransactions.h"
#include "gamedb/TransactionDBManager.h"
#include "online/tracking/TrackingContext.h"
#include "online/tracking/TrackingManager.h"
#include "rules/PremiumShopManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(OneTimePremiumPack);

void OneTimePremiumPack::OnActivate() {
    Listen<&OneTimePremiumPack::OnBought>(BuyButton->Bought);
    Listen<&OneTimePremiumPack::OnPurchase>(PremiumShopManager::Instance().PurchaseSucceeded);
    BuyButton->Offer(PremiumItem);
    Contents->Show(*PremiumItem);
    ShowOffer();
    Track("view_");
}

void OneTimePremiumPack::ShowOffer() {
    const bool isSold = WalletManager::Instance().GetPremiumPurchaseCount(*PremiumItem) > 0;
    SoldOutGroup->SetActive(isSold);
    BuyableGroup->SetActive(!isSold);
}

void OneTimePremiumPack::OnPurchase(const PremiumShopItemConfig& item) {
    // The shop's event can be about another item, so the id decides whether this pack is tracked.
    if (item.Id == PremiumItem->Id) Track("purchased_");
    ShowOffer();
}

void OneTimePremiumPack::OnBought() {
    const std::string origin =
        TrackingContext::Instance().GetContext(TrackingContext::TrackingContextType::Banner);
    TrackingManager::Instance().TrackEvent("pack_purchase", PackPurchaseEvent{origin});
    if (CloseAfterPurchase) Closed();
}

void OneTimePremiumPack::Track(const char* what) const {
    // The name is put together from both parts: "view_" and a TrackingName of "starter" give
    // "view_starter".
    transaction::TransactionDBManager::Instance().ApplyTransaction(
        transaction::CustomTrackingTransaction(what + TrackingName, 1));
}

}  // namespace velmora::ui
