/*
 * Fills the game service's window with rows of pilots, rows of awards or a notice. Each row is
 * instantiated from its template under Content and then filled by its own Show. An empty list
 * falls back to ShowNotice. Rows are added but not cleared here, so one window is meant for one
 * list.
 */
#include "screens/signins/GameServiceScreen.h"

#include <algorithm>

#include "core/texts/TextTable.h"
#include "rules/AchievementConfigManager.h"
#include "ui/LocalizableText.h"

namespace velmora::ui {

REGISTER_COMPONENT(RankedPilotUI);
REGISTER_COMPONENT(ReachedAwardUI);
REGISTER_COMPONENT(GameServiceScreen);

void RankedPilotUI::Show(const RankedPilot& pilot) {
    Place->SetText(std::to_string(pilot.place));
    // Escaped, so that markup characters in a pilot's name can't change the look of the row.
    Name->SetText(LocalizableText::EscapeMarkup(pilot.name));
    Score->SetText(std::to_string(pilot.score));
    Own->SetActive(pilot.isYou);
}

void ReachedAwardUI::Show(const AchievementConfig& achievement, AchievementRank rank) {
    Badge->SetRank(achievement, rank);
    Name->SetText(achievement.Name.LocalizedText());
}

void GameServiceScreen::OnCreate() {
    DeviceWindow::OnCreate();
    ClickCatcher->Clicked.Add<&GameServiceScreen::CloseWindow>(this);
    CloseButton->Clicked.Add<&GameServiceScreen::CloseWindow>(this);
}

void GameServiceScreen::ShowNotice(const char* text) {
    Notice->SetText(TextOf(text));
    Empty->SetActive(true);
}

void GameServiceScreen::ShowPilots(const std::vector<RankedPilot>& pilots) {
    Title->SetText(TextOf("signins.ranks"));
    if (pilots.empty()) ShowNotice("signins.noPilots");
    for (const RankedPilot& pilot : pilots)
        PilotRow->Instantiate(Content.Get()).Get<RankedPilotUI>()->Show(pilot);
}

/// The service knows only the ids of the awards; their names come from the game. Of each award the highest
/// rank is shown.
void GameServiceScreen::ShowAwards(const std::vector<std::string>& awards) {
    Title->SetText(TextOf("gamemenu.achievements"));
    bool isEmpty = true;
    for (const auto& achievement : AchievementConfigManager::Instance().Achievements())
        for (int rank = static_cast<int>(achievement->Ranks.size()); rank > 0; --rank) {
            // Ranks count from 1, and the search goes down from the top. With three ranks, of
            // which 1 and 2 are in the list, rank 3 is skipped, rank 2 gets the row, and the break
            // leaves out rank 1.
            const auto highest = static_cast<AchievementRank>(rank);
            // isExternal comes first, so an id is requested only for ranks that pass it.
            if (!achievement->isExternal(highest) ||
                std::ranges::find(awards, achievement->GetGoogleId(highest)) == awards.end())
                continue;
            AwardRow->Instantiate(Content.Get()).Get<ReachedAwardUI>()->Show(*achievement, highest);
            isEmpty = false;
            break;
        }
    // Also reached when the list has ids but none of them belongs to an achievement of the game.
    if (isEmpty) ShowNotice("signins.noAwards");
}

}  // namespace velmora::ui
