#include "screens/promotions/PremiumPack.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/BoostManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumPack, Phase::Interface);
REGISTER_COMPONENT(DarkMatterPack, Phase::Interface);

using util::GameUtil::DoubleToFormatedString;

void PremiumPack::OnActivate() {
    Listen<&PremiumPack::OnBought>(BuyButton->Bought);
    BuyButton->Offer(PremiumItem);
    if (Contents) Contents->Show(*PremiumItem);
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
