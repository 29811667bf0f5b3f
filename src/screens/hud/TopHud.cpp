/*
 * Keeps the buttons at the upper edge in step with progress, wallet and mail, and answers their
 * taps. Events from the managers recompute the states and badges; only the research badge is
 * polled, once a frame. A tap goes by the state that was computed last: an active button opens its
 * shop or menu, and a locked one, apart from the settings button, opens its warning. OnStart calls
 * the sector and inventory handlers itself, because the events report only later changes.
 */
#include "screens/hud/TopHud.h"

#include <algorithm>

#include "core/Minerals.h"
#include "core/Phase.h"
#include "engine/Platform.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/model/Statistics.h"
#include "online/messages/MailboxManager.h"
#include "rules/AchievementManager.h"
#include "rules/EventConfigManager.h"
#include "rules/GameProgressManager.h"
#include "rules/ShipPartManager.h"
#include "rules/TechtreeManager.h"
#include "rules/WalletManager.h"
#include "screens/achievements/AchievementContext.h"

using engine::Callback;
using velmora::transaction::TransactionDBManager;

namespace velmora::ui {

REGISTER_COMPONENT(TopHud, Phase::Interface);

namespace {

int Count(ConsumableItemType item) { return WalletManager::Instance().GetItemCount(item); }

bool HasMinerals() {
    return std::ranges::any_of(kMinerals, [](ConsumableItemType mineral) { return Count(mineral) > 0; });
}

// Any one source is enough: a single mineral key of either kind, for instance, or an untaken event
// reward.
bool CanOpenChest() {
    return Count(ConsumableItemType::Techtree_Event_Keys) > 100 ||
           Count(ConsumableItemType::MineralKey_1) > 0 || Count(ConsumableItemType::MineralKey_2) > 0 ||
           EventConfigManager::Instance().HasUntakenRewards();
}

}  // namespace

void TopHud::OnActivate() {
    Listen<&TopHud::OnSettings>(SettingsButton->Button->Clicked);
    Listen<&TopHud::OnEliteBoss>(EliteBossButton->Button->Clicked);
    Listen<&TopHud::OnResearch>(ResearchButton->Button->Clicked);
    Listen<&TopHud::OnMineralShop>(MineralShopButton->Button->Clicked);
    Listen<&TopHud::OnDarkMatterShop>(ShopButton->Button->Clicked);
    Listen<&TopHud::OnBoosterShop>(BoosterShopButton->Button->Clicked);
    Listen<&TopHud::OnSectorChanged>(GameProgressManager::Instance().SectorChanged);
    Listen<&TopHud::OnInventoryChanged>(WalletManager::Instance().InventoryChanged);
    Listen<&TopHud::UpdateSettingsBadge>(AchievementContext::AchievementUnlocked);
    Listen<&TopHud::UpdateSettingsBadge>(MailboxManager::Instance().NewMessagesReceived);
}

void TopHud::OnStart() {
    // Set only here, since it depends on whether a game menu is assigned and not on the player's
    // progress.
    SettingsButton->SetState(MainMenu->HasGameMenu());
    OnSectorChanged();
    OnInventoryChanged();
}

// ---- what is unlocked, and what has news ----

void TopHud::OnSectorChanged() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    // The booster shop needs sector 10 or higher and the dark matter shop sector 22 or higher.
    // Both also stay grey while ShopOpener can't open them.
    BoosterShopButton->SetState(progress.HighestSector() > 9 && ShopOpener::CanOpen(ShopType::Booster));
    ShopButton->SetState(progress.HighestSector() > 21 && ShopOpener::CanOpen(ShopType::DarkMatter));
    EliteBossButton->SetState(progress.Dimension() > 1 && MainMenu->HasEliteBossMenu());
    UpdateResearchButton();
    UpdateSettingsBadge();  // LevelContext announces ranks without raising AchievementUnlocked
}

void TopHud::OnInventoryChanged() {
    UpdateResearchButton();
    const bool canOpenChest = CanOpenChest();
    const auto& statistics = TransactionDBManager::Instance().Statistics();
    // Event progress alone unlocks the shop but gives no badge. The badge needs something to open,
    // so it can show on a button that is still grey if the shop itself can't be opened.
    MineralShopButton->SetState((statistics.eventProgress.HasEventProgress() || canOpenChest) &&
                                ShopOpener::CanOpen(ShopType::Mineral));
    MineralShopButton->SetBadge(canOpenChest);
}

// Called for sector and inventory changes alike, because either can unlock research: in dimension
// 1 a single mineral is enough, and from dimension 2 on none is needed. Spending the last mineral
// in dimension 1 locks the button again.
void TopHud::UpdateResearchButton() {
    const bool hasResearch = GameProgressManager::Instance().Dimension() > 1 || HasMinerals();
    ResearchButton->SetState(hasResearch && MainMenu->HasResearchMenu());
}

// Mail, achievements and ship parts share one badge, so all three are asked again whichever of
// them has changed.
void TopHud::UpdateSettingsBadge() {
    SettingsButton->SetBadge(MailboxManager::Instance().MessageCount() > 0 ||
                             AchievementManager::Instance().HasUntakenAchievements() ||
                             ShipPartManager::Instance().HasNewPart());
}

// Research completes as the clock runs on, with no change of sector or inventory to trigger a
// handler, so the time is compared every frame.
void TopHud::OnUpdate() {
    ResearchButton->SetBadge(TechtreeManager::Instance().HasCompletedResearch(
        TransactionDBManager::Instance().Statistics(), engine::TheClock().UtcNow()));
}

// ---- taps ----

void TopHud::Warn(const Warning& locked) { OpenScreen(locked, {.IsOverlay = true}); }

// A grey button still takes taps, which is how the player gets to see the warning.
void TopHud::OpenShop(const TopHudButton& button, ShopType type, const char* context, const Warning& locked) {
    button.IsActive() ? ShopOpener::Open(type, context) : Warn(locked);
}

void TopHud::OnBoosterShop() {
    OpenShop(*BoosterShopButton, ShopType::Booster, "HUD_BoosterShopButton", BoosterWarning);
}
void TopHud::OnDarkMatterShop() {
    OpenShop(*ShopButton, ShopType::DarkMatter, "HUD_DDriveButton", DDriveWarning);
}
void TopHud::OnMineralShop() {
    OpenShop(*MineralShopButton, ShopType::Mineral, "HUD_MineralShop", MineralShopWarning);
}
void TopHud::OnEliteBoss() {
    EliteBossButton->IsActive() ? MainMenu->ShowEliteBossMenu({}) : Warn(EliteBossWarning);
}
void TopHud::OnResearch() {
    ResearchButton->IsActive() ? MainMenu->ShowResearchMenu({}) : Warn(ResearchWarning);
}
void TopHud::OnSettings() {
    // An inactive button means that there is no menu to open, so the tap is ignored without a
    // warning. The callback refreshes the badge when the menu closes, as the player may have dealt
    // with its causes there.
    if (SettingsButton->IsActive())
        MainMenu->ShowGameMenu(Callback<>::Of<&TopHud::UpdateSettingsBadge>(this));
}

}  // namespace velmora::ui
