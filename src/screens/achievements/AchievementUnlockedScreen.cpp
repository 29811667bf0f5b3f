/*
 * Fills the notice from its config and starts the animation, whose end then triggers the callback
 * from OnUpdate.
 */
#include "screens/achievements/AchievementUnlockedScreen.h"

#include <utility>

#include "core/Phase.h"

namespace velmora::ui {

REGISTER_COMPONENT(AchievementUnlockedScreen, Phase::Interface);

void AchievementUnlockedScreen::Show(bool) {
    // Without an achievement the labels stay untouched, but the animation still plays, so the
    // callback still comes.
    if (config->achievement) {
        Name->SetText(config->achievement->Name.LocalizedText());
        Level->SetText(static_cast<int>(config->rank));
        Badge->SetRank(*config->achievement, config->rank);
    }
    animation->Play();
}

void AchievementUnlockedScreen::OnUpdate() {
    // Emptied before the call, so that the callback runs once.
    if (!animation->IsPlaying()) std::exchange(config->EndedCallback, {})();
}

}  // namespace velmora::ui
