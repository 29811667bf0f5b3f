#pragma once

// What the next level of a research needs: minerals, other research, and time.

#include <vector>

#include "core/config/research/TechtreeEntryConfig.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

/// One of the requirements: how much the player has, and how much is needed.
class TechtreeUpgradeScreenResourceUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, Text));
        f(FIELDS(Button, TextColor, ErrorColor));
    }
    void SetData(std::shared_ptr<engine::Sprite> sprite, int have, int need);

    engine::Ref<TutorialAwareButton> Button;  // only for required research, which a tap opens

private:
    engine::Ref<engine::Image> Image;
    engine::Ref<LocalizableText> Text;
    engine::vec4 TextColor{1}, ErrorColor{1};
};

class TechtreeUpgradeCostUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(TimerLabel, Resources, Techtree)); }
    /// Raised when the player taps a required research.
    engine::Event<const TechtreeEntryConfig&> ResearchClicked;
    /// The research must have a next level.
    void SetConfig(const TechtreeEntryConfig& entry);

    void OnCreate() override;

private:
    engine::Ref<LocalizableText> TimerLabel;
    std::vector<engine::Ref<TechtreeUpgradeScreenResourceUI>> Resources, Techtree;
    const TechtreeLevel* next = nullptr;  // from the configuration, which is never unloaded
};

}  // namespace velmora::ui
