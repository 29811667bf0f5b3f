/*
 * Sells a chest for key items. A tap either explains which keys are missing or goes to the confirm
 * button, whose accepted tap runs Open. That rolls the contents, books cost and rewards as one
 * transaction and shows the same rewards on the chest screen.
 */
#include "screens/shops/MineralChestUI.h"

#include <cmath>
#include <numeric>

#include "actions/ShopTransactions.h"
#include "core/Minerals.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "rules/ItemManager.h"
#include "rules/WalletManager.h"
#include "screens/hud/MainMenu.h"
#include "ui/ShopOpener.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(MineralChestUI);

void MineralChestUI::OnActivate() {
    Listen<&MineralChestUI::OnClicked>(Button->Clicked());
    Listen<&MineralChestUI::UpdateButton>(WalletManager::Instance().InventoryChanged);
    UpdateButton();
    CostImage->SetSprite(ItemManager::Instance().PictureOf(CostItem));
    CostLabel->SetText(std::to_string(CostAmount));
    // The description gets the total over the tiers: 30, 10 and 2 give 42.
    Description->SetText(std::accumulate(Tiers.begin(), Tiers.end(), 0));
    // Stops at the shorter of the two lists, since the labels are set up separately from the tiers
    // and may be fewer.
    for (size_t tier = 0; tier < TierLabels.size() && tier < Tiers.size(); ++tier) {
        TierLabels[tier]->SetText(std::to_string(Tiers[tier]));
        // Switches the label's parent, so that whatever else sits under it disappears together
        // with the number of an empty tier.
        TierLabels[tier]->Owner().Parent()->SetActive(Tiers[tier] > 0);
    }
}

// Changes only the look. The button has to go on reporting taps, or OnClicked could never warn.
void MineralChestUI::UpdateButton() { Button->Get<engine::Button>()->LookDisabled(MissingKeys() > 0); }

void MineralChestUI::OnClicked() {
    // An armed button skips the warning, and so does a chest without a question assigned. Such
    // taps go the normal way, and ApplyTransaction decides in the end.
    if (!Button->IsArmed() && MissingKeys() > 0 && NotEnoughKeys.IsAssigned()) return WarnOfMissingKeys();
    if (Button->Tap()) Open();
}

// ---- keys ----

int MineralChestUI::MissingKeys() const {
    // Negative when there are keys to spare: a cost of 3 with 5 owned gives -2. Callers therefore
    // test for more than zero.
    return CostAmount - WalletManager::Instance().GetItemCount(CostItem);
}

void MineralChestUI::WarnOfMissingKeys() {
    Ask(NotEnoughKeys, Callback<>::Of<&MineralChestUI::OpenKeySource>(this),
        {.Text = std::to_string(MissingKeys()), .CanSayYes = HasKeySource()});
}

bool MineralChestUI::HasKeySource() const {
    if (Destination == NotEnoughKeyDestination::PremiumShop) return ShopOpener::CanOpen(ShopType::Premium);
    // The menu may be absent; the question then can't be answered with yes.
    const MainMenu* menu = MainMenu::Instance();
    return menu && menu->HasEliteBossMenu();
}

void MineralChestUI::OpenKeySource() const {
    if (Destination == NotEnoughKeyDestination::PremiumShop)
        ShopOpener::Open(ShopType::Premium, "Not_Enough_MineralShop");
    else if (MainMenu* menu = MainMenu::Instance())
        menu->ShowEliteBossMenu({});
}

// ---- the chest ----

void MineralChestUI::Open() {
    transaction::BuyMineralChestTransaction_v2 purchase(TrackingId);
    purchase.SetItemCost(CostItem, CostAmount);
    const auto opened = std::make_shared<ChestRewardConfig>();
    opened->Box = Box;
    for (size_t tier = 0; tier < Tiers.size(); ++tier) {
        // An empty tier adds nothing, but the index still counts it, which keeps the later tiers
        // at their own minerals.
        if (Tiers[tier] <= 0) continue;
        const int seed = engine::Platform::Current().random->Int(0, 99999999);
        const auto shares = SplitMinerals(Tiers[tier], seed);
        for (size_t i = 0; i < shares.size(); ++i) {
            // kMinerals is read as one block per tier, each as long as the list of shares. With
            // four shares, tier 1 uses entries 4 to 7. SplitMinerals must therefore return equally
            // many shares for each tier.
            const ConsumableItemType mineral = kMinerals[tier * shares.size() + i];
            purchase.AddReward(mineral, shares[i]);
            opened->Rewards[mineral] = shares[i];
        }
    }
    // The rewards are shown only after they have been booked; if the transaction fails, no screen
    // opens.
    if (transaction::TransactionDBManager::Instance().ApplyTransaction(purchase))
        OpenScreen(RewardScreen, opened, &ChestRewardConfig::ClosedCallback, {.PausesGame = false});
}

}  // namespace velmora::ui
