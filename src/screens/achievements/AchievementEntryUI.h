#pragma once

// An achievement in the list of all: its next rank, the progress towards it, and the reward in crystals.

#include "engine/Template.h"
#include "screens/achievements/AchievementBadgeUI.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class AchievementEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Name, Description, Badge, Level, Reward, ProgressGroup, ProgressText, ProgressBar,
                          CompletedText, TakeButton, Fill, ReachedFill, HudParticle, HudParticleImage));
    }
    /// The next rank is reached, and its crystals aren't taken yet.
    static bool IsTakeable(const AchievementConfig& achievement);
    void SetConfig(const AchievementConfig& achievement);

    void OnActivate() override { Listen<&AchievementEntryUI::OnTake>(TakeButton->Clicked); }

private:
    void ShowProgress(AchievementRank taken);
    void OnTake();

    engine::Ref<engine::Text> Name, Description, Reward;
    engine::Ref<AchievementBadgeUI> Badge;
    engine::Ref<LocalizableText> Level;
    engine::Ref<engine::Object> ProgressGroup;
    engine::Ref<LocalizableText> ProgressText;
    engine::Ref<velmora::ProgressBar> ProgressBar;
    std::shared_ptr<engine::Sprite> Fill, ReachedFill;  // of the bar
    engine::Ref<engine::Object> CompletedText;
    engine::Ref<TutorialAwareButton> TakeButton;
    std::shared_ptr<engine::Template> HudParticle;  // flies to the crystal counter
    std::shared_ptr<engine::Sprite> HudParticleImage;

    const AchievementConfig* config = nullptr;  // from the configuration, which is never unloaded
};

}  // namespace velmora::ui
