#include "screens/achievements/AchievementUnlockedScreen.h"

#include <utility>

#include "core/Phase.h"
#include "engine/ui/Rectangle.h"
#include "ui/MenuPause.h"

namespace velmora::ui {

REGISTER_COMPONENT(AchievementUnlockedScreen, Phase::Interface);

void AchievementUnlockedScreen::Show(bool) {
    if (config->achievement) {
        Name->SetText(config->achievement->Name.LocalizedText());
        Level->SetText(static_cast<int>(config->rank));
        Badge->SetRank(*config->achievement, config->rank);
    }
    Place();
    animation->Play();
}

void AchievementUnlockedScreen::Place() {
    const float distance = MenuPause::IsMenuOpen() ? OverMenu : InFight;
    engine::Rectangle::Of(animation->Owner()).SetAnchoredPosition({0, -distance});
}

void AchievementUnlockedScreen::OnUpdate() {
    Place();
    if (!animation->IsPlaying()) std::exchange(config->EndedCallback, {})();
}

}  // namespace velmora::ui
