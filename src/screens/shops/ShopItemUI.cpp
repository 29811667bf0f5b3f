/*
 * Fills a shop row from its config on activation and checks in OnUpdate whether the wallet covers
 * the price. A tap hands the config to the listeners of ItemBuyed; no currency is taken here. Rows
 * that sell idle hours also recompute their credits when the sector or the boosts change.
 */
#include "screens/shops/ShopItemUI.h"

#include "core/Phase.h"
#include "core/texts/GameUtil.h"
#include "rules/BoostManager.h"
#include "rules/GameProgressManager.h"
#include "rules/OfflineProgressionHelper.h"
#include "rules/WalletManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShopItemUI, Phase::Interface);

void ShopItemUI::OnActivate() {
    Listen<&ShopItemUI::OnClicked>(BuyButton->Clicked);
    CurrencyAmount->SetText(std::to_string(Config->CurrencyAmount));
    if (ItemAmount) ItemAmount->SetText(Config->ItemAmount);
    if (IdleCreditsAmount) {
        const bool isTime = Config->ItemType == ShopItemType::IdleCreditHour;
        IdleCreditsAmount->Owner().SetActive(isTime);
        if (isTime) {
            Listen<&ShopItemUI::ShowIdleCredits>(GameProgressManager::Instance().SectorChanged);
            Listen<&ShopItemUI::ShowIdleCredits>(BoostManager::Instance().BoostsUpdated);
            ShowIdleCredits();
        }
    }
    // Sets the button at once, so that it is right before the first regular update.
    OnUpdate();
}

void ShopItemUI::OnUpdate() {
    BuyButton->SetInteractable(WalletManager::Instance().GetCurrency(Config->Currency) >=
                               Config->CurrencyAmount);
}

void ShopItemUI::ShowIdleCredits() {
    constexpr double hour = 3600;
    // ItemAmount counts hours here and is turned into seconds: 2 hours become 2 * 3600 = 7200.
    IdleCreditsAmount->SetText(util::GameUtil::DoubleToFormatedString(
        util::GameUtil::CalculateIdleCredits(Config->ItemAmount * hour)));
}

void ShopItemUI::OnClicked() {
    // Without a listener nobody would sell the item, so the highlight stays off too.
    if (!ItemBuyed.HasListeners()) return;
    ItemBuyed(*Config);
    if (Highlight) Highlight->SetHighlight(true);
}

}  // namespace velmora::ui
