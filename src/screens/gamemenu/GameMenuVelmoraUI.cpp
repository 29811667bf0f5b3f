/*
 * Connects the three buttons in OnCreate and decides in Reset what is visible. The badge is looked
 * up there too, so achievements that become available later show up at the next Reset.
 */
#include "screens/gamemenu/GameMenuVelmoraUI.h"

#include "rules/AchievementManager.h"
#include "ui/GameLinks.h"

namespace velmora::ui {

REGISTER_COMPONENT(GameMenuVelmoraUI);

void GameMenuVelmoraUI::OnCreate() {
    SupportButton->Clicked.Add<&GameMenuVelmoraUI::onSupportButton>(this);
    SettingsButton->Clicked.Add<&GameMenuVelmoraUI::onSettingsButton>(this);
    AchievementsButton->Clicked.Add<&GameMenuVelmoraUI::OnAchievements>(this);
}

void GameMenuVelmoraUI::Reset() {
    // The handler opens its screen without a check, so hiding the button keeps an unassigned one
    // from being opened.
    SettingsButton->Owner().SetActive(SettingsScreen.IsAssigned());
    AchievementsButton->Owner().SetActive(AchievementsScreen.IsAssigned());
    AchievementsBadge->SetActive(AchievementManager::Instance().HasUntakenAchievements());
}

void GameMenuVelmoraUI::onSupportButton() { GameLinks::WriteToSupport("Starward Drift Feedback"); }

void GameMenuVelmoraUI::onSettingsButton() { OpenScreen(SettingsScreen, {.IsOverlay = true}); }

void GameMenuVelmoraUI::OnAchievements() { OpenScreen(AchievementsScreen); }

}  // namespace velmora::ui
