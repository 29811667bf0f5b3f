/*
 * Asks the PromotionManager which offer currently stands for the configured item, and does so
 * again whenever promotions change. Label and button get the same offer, so the crystals shown are
 * those being sold.
 */
#include "screens/shops/PremiumShopEntryUI.h"

#include "core/texts/GameUtil.h"
#include "rules/PromotionManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumShopEntryUI);

void PremiumShopEntryUI::OnActivate() {
    Listen<&PremiumShopEntryUI::ShowOffer>(PromotionManager::Instance().PromotionsUpdated);
    ShowOffer();
}

void PremiumShopEntryUI::ShowOffer() {
    const auto offer = PromotionManager::Instance().IsExchanged(PremiumShopItem);
    CrytsalLabel->SetText(util::GameUtil::DoubleToText(offer->GetCrystals()));
    PurchaseButton->Offer(offer);
}

}  // namespace velmora::ui
