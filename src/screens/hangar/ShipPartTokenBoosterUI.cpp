/*
 * Sells random fragments for tokens. Draw lets a simulator pick the parts, puts them into one
 * transaction with the token cost, and shows the rewards only once that has been applied.
 * UpdateButtons compares the remaining draws and the token count with each offer; it runs on
 * activation, after inventory changes and after a purchase.
 */
#include "screens/hangar/ShipPartTokenBoosterUI.h"

#include "actions/HangarTransactions.h"
#include "engine/Numbers.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ShipManager.h"
#include "rules/ShipPartBoosterSimulator.h"
#include "rules/ShipPartManager.h"
#include "rules/WalletManager.h"
#include "ui/ShopOpener.h"

namespace velmora::ui {

REGISTER_COMPONENT(ShipPartTokenBoosterUI);

namespace {

using Simulator = ShipPartBoosterSimulator;
using BoosterType = ShipPartTokenBoosterUI::ShipPartBoosterType;

int DrawsLeft(BoosterType type) {
    Simulator simulator;
    switch (type) {
        case BoosterType::Common:
            return simulator.CommonBoosterDrawsLeft();
        case BoosterType::Advanced:
            return simulator.AdvancedBoosterDrawsLeft();
        case BoosterType::Elite:
            return simulator.UltimateBoosterDrawsLeft();
    }
    // Reached only if type is none of the three; with 0 draws left, the offer counts as complete.
    return 0;
}

void DrawOne(Simulator& simulator, BoosterType type) {
    if (type == BoosterType::Common) simulator.DrawCommonBooster();
    if (type == BoosterType::Advanced) simulator.DrawAdvancedBooster();
    if (type == BoosterType::Elite) simulator.DrawUltimateBooster();
}

void TellOfFragments() {
    ShipManager::Instance().NotifyShipFragmentsChanged();
    WalletManager::Instance().NotifyInventoryChanged();
}

}  // namespace

void ShipPartTokenBoosterUI::OnActivate() {
    Listen<&ShipPartTokenBoosterUI::onButton1>(Button1->Clicked);
    Listen<&ShipPartTokenBoosterUI::onButton10>(Button10->Clicked);
    Listen<&ShipPartTokenBoosterUI::UpdateButtons>(WalletManager::Instance().InventoryChanged);
    UpdateButtons();
}

/// The buttons only look disabled, and can still be tapped.
void ShipPartTokenBoosterUI::UpdateButtons() {
    const int tokens = WalletManager::Instance().GetItemCount(Token);
    const int left = DrawsLeft(Type);
    const auto show = [&](const engine::Ref<TutorialAwareButton>& button, int fragments, double cost) {
        // One shortage is enough: with 7 draws left, a button for 10 looks disabled however many
        // tokens there are.
        button->Button().LookDisabled(left < fragments || tokens < cost);
    };
    if (Story) Story->SetActive(left > 0);
    if (Complete) Complete->SetActive(left == 0);
    show(Button1, 1, SingleCost);
    show(Button10, MultiDrawCount, MultiDrawCost);
}

void ShipPartTokenBoosterUI::Draw(int fragments, double cost) {
    // A tap gets here even from a button that looks disabled, so the limit is checked again.
    if (DrawsLeft(Type) < fragments) return;
    Simulator simulator;
    // One simulator makes all the draws, so that DrawnShipParts covers the whole purchase.
    for (int i = 0; i < fragments; ++i) DrawOne(simulator, Type);

    transaction::UseBoosterTransaction purchase;
    purchase.AddCost(Token, engine::ToInteger<int>(cost));
    const auto rewards = std::make_shared<PremiumRewardConfig>();
    for (const auto& [id, count] : simulator.DrawnShipParts()) {
        purchase.AddShipPart(id, count);
        rewards->SetShipPart(*ShipPartManager::Instance().GetById(id), count, TellOfFragments);
    }
    // Draw doesn't compare the token count with the cost itself; if the transaction is refused, no
    // reward is shown.
    if (!transaction::TransactionDBManager::Instance().ApplyTransaction(purchase)) return;
    ShopOpener::ShowRewards(rewards, {});
    UpdateButtons();
}

}  // namespace velmora::ui
