/*
 * Trades a fixed amount of scrap for a fixed amount of an item. ShowUse decides whether the player
 * can still use the result, OnUpdate combines that with the scrap owned to enable the button, and
 * OnClicked books the exchange. The inventory notice is held back at booking and sent separately,
 * along with the flying icon if there is one.
 */
#include "screens/shops/ScrapConverterUI.h"

#include "actions/RewardTransactions.h"
#include "core/Phase.h"
#include "core/config/items/ItemConfig.h"
#include "core/texts/GameUtil.h"
#include "engine/audio/AudioSource.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/WalletManager.h"
#include "screens/hud/HudParticleManager.h"

namespace velmora::ui {

REGISTER_COMPONENT(ScrapConverterUI, Phase::Interface);

void ScrapConverterUI::OnActivate() {
    Listen<&ScrapConverterUI::OnClicked>(Button->Clicked);
    Item->Show(ResultItem, ResultAmount);
    ScrapAmountLabel->SetText(util::GameUtil::DoubleToFormatedString(ScrapAmount));
    ShowUse();
}

void ScrapConverterUI::ShowUse() {
    // Kept in a field because OnUpdate needs it every frame. It is worked out anew only on
    // activation and after an exchange.
    isOfUse = ShipPartBoosterSimulator::IsOfUse(ResultItem, ResultAmount);
    if (NoUse) NoUse->SetActive(!isOfUse);
    if (const ItemConfig* result = ItemManager::Instance().GetConfigByType(ResultItem))
        Name->SetText(isOfUse ? result->Name.LocalizedText() : "");
}

void ScrapConverterUI::OnUpdate() {
    // Reads the wallet each frame, so the button doesn't depend on the inventory notice, which
    // OnClicked may send late. Scrap equal to the price is enough.
    Button->SetInteractable(isOfUse &&
                            WalletManager::Instance().GetItemCount(ConsumableItemType::Scrap) >= ScrapAmount);
}

void ScrapConverterUI::OnClicked() {
    if (!isOfUse) return;  // a second tap in the same frame
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(
            transaction::ScrapConverterTransaction(ScrapAmount, ResultItem, ResultAmount, kTellLater)))
        return;
    // Must follow the booking, as the items just gained may have made a further exchange useless.
    ShowUse();
    if (auto* sound = Get<engine::AudioSource>()) sound->Play();
    // Makes up for the notice that kTellLater held back. It captures nothing, so it stays valid
    // even if this component is gone when it runs.
    const auto tell = engine::Callback<>::Do([] { WalletManager::Instance().NotifyInventoryChanged(); });
    const ItemConfig* result = ItemManager::Instance().GetConfigByType(ResultItem);
    HudParticleManager* icons = HudParticleManager::Instance();
    // Without a config, a particle or a HUD manager no icon can fly, and the notice goes out at
    // once. Leaving that out would keep listeners on the old counts.
    if (result && result->HudParticle && icons)
        icons->SpawnParticles(result->HudParticle, Item->Owner().Position(), 1, result->HudParticleTarget,
                              result->SmallImage, tell);
    else
        tell();
    if (ButtonHighlight) ButtonHighlight->Pulse({});
}

}  // namespace velmora::ui
