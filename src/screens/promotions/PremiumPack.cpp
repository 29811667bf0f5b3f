#include "screens/promotions/PremiumPack.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "engine/Numbers.h"
#include "rules/BoostManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(PremiumPack, Phase::Interface);
REGISTER_COMPONENT(DarkMatterPack, Phase::Interface);

using util::GameUtil::DoubleToFormatedString;

void PremiumPack::OnActivate() {
    Listen<&PremiumPack::OnBought>(BuyButton->Bought);
    BuyButton->Offer(PremiumItem);
    if (CrystalAmount) CrystalAmount->SetText(DoubleToFormatedString(PremiumItem->GetCrystals()));
    const auto& contents = PremiumItem->GetItems();
    for (size_t i = 0; i < Items.size(); ++i) {
        Items[i]->Owner().SetActive(i < contents.size());
        if (i < contents.size()) Items[i]->Show(contents[i].Type, engine::ToInteger<int>(contents[i].Amount));
    }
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
