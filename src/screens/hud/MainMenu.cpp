/*
 * Runs the buttons of the main HUD and the hints on them. Events from the game's progress and the
 * wallet, and the closing of a menu, bring the highlights and badges up to date. Upgrade hints can
 * also be marked as old and are then worked out in the next OnUpdate. The menus opened through
 * Show first close whatever is open, while the two buttons open theirs directly.
 */
#include "screens/hud/MainMenu.h"

#include <algorithm>
#include <utility>

#include "core/Phase.h"
#include "core/scene/EventLevel.h"
#include "rules/GameContext.h"
#include "rules/GameProgressManager.h"
#include "rules/PlayerShipConfigManager.h"
#include "rules/WalletManager.h"
#include "screens/abilities/AbilityInfoUI.h"
#include "screens/upgrades/UpgradeProperties.h"

using engine::Callback;

namespace velmora::ui {

REGISTER_COMPONENT(MainMenu, Phase::Interface);

namespace {

// The number of levels bought at once counts: if the player buys 10 at a time, credits for 3 don't
// light the hint. In event levels there is none.
bool CanUpgradeNow() { return !IsEventLevel() && CanUpgradeTimes(LevelsAtOnce()); }

}  // namespace

void MainMenu::OnActivate() {
    Listen<&MainMenu::OnUpgrade>(UpgradeButton->Clicked);
    Listen<&MainMenu::OnAbilities>(AbilityMenuButton->Clicked);
    Listen<&MainMenu::OnBossStateChanged>(GameProgressManager::Instance().BossStateChanged);
    Listen<&MainMenu::UpdateNewAbilityBadge>(GameProgressManager::Instance().SectorChanged);
    Listen<&MainMenu::OnCreditsIncreased>(WalletManager::Instance().CreditsIncreased);
}

void MainMenu::OnStart() {
    SetAutoUpgradeBadge(false);
    UpgradeButton->SetInteractable(UpgradeMenu.IsAssigned());
    AbilityMenuButton->SetInteractable(AbilityMenu.IsAssigned());
    UpdateNewAbilityBadge();
}

// ---- hints ----

void MainMenu::OnUpdate() {
    // The flag is cleared as it is read, so however often it was set since the last frame, the
    // hints are worked out once.
    if (std::exchange(upgradeHintsAreOld, false)) UpdateUpgradeHints();
}

void MainMenu::UpdateUpgradeHints() {
    UpgradeNowHighlight->SetActive(CanUpgradeNow());
    const int sector = GameProgressManager::Instance().HighestSector();
    // Only in sectors 3 to 49, and always for 10 levels, whatever LevelsAtOnce says. Outside that
    // range the highlight isn't touched.
    if (ExtendedHighlight && sector >= 3 && sector < 50)
        ExtendedHighlight->SetHighlight(!IsEventLevel() && CanUpgradeTimes(10));
}

void MainMenu::TriggerUpgradeNowHighlight() {
    // Can only switch the highlight on. UpdateUpgradeHints also switches it off.
    if (CanUpgradeNow()) UpgradeNowHighlight->SetActive(true);
}

void MainMenu::OnBossStateChanged() {
    const GameProgressManager& progress = GameProgressManager::Instance();
    // The event alone doesn't tell that a fight was lost, so both states are checked.
    if (!progress.IsBossFightInProgress() && progress.LastBossFailed()) TriggerUpgradeNowHighlight();
}

void MainMenu::UpdateNewAbilityBadge() {
    NewAbilityBadge->SetActive(
        std::ranges::any_of(PlayerShipConfigManager::Instance().AllAbilities(),
                            [](const auto* ability) { return IsNewAbility(*ability); }));
}

void MainMenu::SetAutoUpgradeBadge(bool on) {
    if (AutoUpgradeBadge) AutoUpgradeBadge->SetActive(on);
}

// ---- menus ----

void MainMenu::OnUpgrade() {
    // Off while the menu is open. The callback works it out again when the menu closes.
    UpgradeNowHighlight->SetActive(false);
    // The upgrade menu itself decides whether the fight goes on behind it.
    OpenScreen(FeatureToggles::HasHull() ? UpgradeMenu : UpgradeMenuWOHull,
               Callback<>::Of<&MainMenu::UpdateUpgradeHints>(this), {.PausesGame = false});
}

void MainMenu::OnAbilities() {
    OpenScreen(AbilityMenu, Callback<>::Of<&MainMenu::UpdateNewAbilityBadge>(this));
}

void MainMenu::Show(const ScreenReference<SimpleScreenConfig>& menu, Callback<> callback) {
    // Must come first, as ClearScreens would otherwise remove the new menu as well.
    CloseMenu();
    OpenScreen(menu, std::move(callback));
}

void MainMenu::ShowGameMenu(Callback<> callback) { Show(GameMenu, std::move(callback)); }
void MainMenu::ShowResearchMenu(Callback<> callback) { Show(ResearchScreen, std::move(callback)); }
void MainMenu::ShowEliteBossMenu(Callback<> callback) { Show(EliteBossScreen, std::move(callback)); }

void MainMenu::CloseMenu() {
    UpdateNewAbilityBadge();
    if (ScreenController* menus = ScreenController::MenuInstance()) menus->ClearScreens();
    // Runs even without a screen controller, so the time factor returns to 1 in any case.
    TimeManager::Instance().FadeTimeFactor(1, 0.3f, util::SplineEasing::CubicOut);
}

}  // namespace velmora::ui
