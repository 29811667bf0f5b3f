#include "screens/promotions/OneTimePremiumPack.h"

#include "actions/TrackingTransactions.h"
#include "core/config/shop/PromotionConfig.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/PromotionManager.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(OneTimePremiumPack);

void OneTimePremiumPack::OnActivate() {
    Listen<&OneTimePremiumPack::OnBought>(BuyButton->Bought);
    Listen<&OneTimePremiumPack::ShowOffer>(PromotionManager::Instance().PromotionsUpdated);
    Contents->Show(*PremiumItem);
    ShowOffer();
    Track("view_");
}

void OneTimePremiumPack::ShowOffer() {
    const bool isSold = WalletManager::Instance().GetPremiumPurchaseCount(*PremiumItem) > 0;
    SoldOutGroup->SetActive(isSold);
    BuyableGroup->SetActive(!isSold);
    const bool isRunning = PromotionManager::Instance().GetPromotionState(Promo->Id) != nullptr;
    BuyButton->Offer(isRunning && !isSold ? PremiumItem : nullptr);
}

void OneTimePremiumPack::OnBought() {
    Track("purchased_");
    ShowOffer();
    if (CloseAfterPurchase) Closed();
}

void OneTimePremiumPack::Track(const char* what) const {
    transaction::TransactionDBManager::Instance().ApplyTransaction(
        transaction::CustomTrackingTransaction(what + TrackingName, 1));
}

}  // namespace velmora::ui
