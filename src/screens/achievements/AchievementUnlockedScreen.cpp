#include "screens/achievements/AchievementUnlockedScreen.h"

#include <utility>

#include "core/Phase.h"
#include "engine/ui/Rectangle.h"
#include "level/LevelContext.h"
#include "rules/AchievementManager.h"
#include "ui/MenuPause.h"

namespace velmora::ui {

REGISTER_COMPONENT(AchievementUnlockedScreen, Phase::Interface);

void AchievementUnlockedScreen::Show(bool) {
    if (config->achievement) {
        Name->SetText(config->achievement->Name.LocalizedText());
        Level->SetText(static_cast<int>(config->rank));
        Badge->SetRank(*config->achievement, config->rank);
    }
    const bool isOverItsMenu = !config->isFromFight && MenuPause::IsMenuOpen();
    engine::Rectangle::Of(animation->Owner()).SetAnchoredPosition({0, isOverItsMenu ? -OverMenu : -InFight});
    animation->Play();
}

void AchievementUnlockedScreen::OnUpdate() {
    // Who comes back with many ranks waits for all of them before the fight begins.
    const LevelContext* level = LevelContext::Instance();
    const bool isHurry = level && level->CurrentState() == LevelState::Achievements &&
                         AchievementManager::Instance().HasUnlocked() != AchievementType::None;
    const bool isInTheWay = config->isFromFight && MenuPause::IsMenuOpen();
    animation->SetSpeed(isHurry || isInTheWay ? 2.5f : 1);
    if (!animation->IsPlaying()) std::exchange(config->EndedCallback, {})();
}

}  // namespace velmora::ui
