#include "screens/promotions/PremiumPack.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/BoostManager.h"
#include "rules/PremiumShopManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumPack, Phase::Interface);
REGISTER_COMPONENT(DarkMatterPack, Phase::Interface);

using util::GameUtil::DoubleToFormatedString;

void PremiumPack::OnActivate() {
    Listen<&PremiumPack::OnBought>(BuyButton->Bought);
    Listen<&PremiumPack::OnPaid>(PremiumShopManager::Instance().PurchaseSucceeded);
    BuyButton->Offer(PremiumItem);
    if (Contents) Contents->Show(*PremiumItem);
}

/// The store may deliver a purchase late, while this offer is still on screen. If that ends the promotion,
/// the offer is shown as sold.
void PremiumPack::OnPaid(const PremiumShopItemConfig& item) {
    if (item.Id == PremiumItem->Id && IsOver()) BuyButton->Offer(nullptr);
}

void DarkMatterPack::OnActivate() {
    PremiumPack::OnActivate();
    Listen<&DarkMatterPack::onBoostsChanged>(BoostManager::Instance().BoostsUpdated);
    onBoostsChanged();
}

void DarkMatterPack::onBoostsChanged() {
    const int boosts = PremiumItem->GetDarkMatterUpgradeCount();
    DarkMatterAmount->SetText(
        DoubleToFormatedString(BoostManager::Instance().GetDarkMatterAmountForPackages(boosts)));
    DarkMatterPackageCount->SetText(boosts);
}

}  // namespace velmora::ui
