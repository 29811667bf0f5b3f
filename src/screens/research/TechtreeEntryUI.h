#pragma once

// A tile of a research tree: what can be researched there, its level, and whether it is being researched now.

#include "core/config/research/TechtreeEntryConfig.h"
#include "engine/ui/Image.h"
#include "rules/TechtreeManager.h"
#include "ui/LocalizableText.h"
#include "ui/TutorialAwareButton.h"

namespace velmora::ui {

class TechtreeEntryUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Config, Image, LockImage, Button, Name, LevelLabel, MaxLabel, UpgradeIndicator,
                          ResearchingUI, TimerLabel, CompletedUI));
    }
    const TechtreeEntryConfig& Entry() const { return *Config; }
    engine::Event<const TechtreeEntryConfig&> Clicked;
    void Refresh();

    void OnActivate() override;
    void OnUpdate() override { ShowResearch(); }

private:
    void OnClicked() { Clicked(*Config); }
    void ShowResearch();

    std::shared_ptr<TechtreeEntryConfig> Config;
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Object> LockImage;
    engine::Ref<TutorialAwareButton> Button;
    engine::Ref<engine::Text> Name;
    engine::Ref<LocalizableText> LevelLabel;
    engine::Ref<engine::Object> MaxLabel;          // in place of the level, when there is no further one
    engine::Ref<engine::Object> UpgradeIndicator;  // the player has all that the next level needs
    engine::Ref<engine::Object> ResearchingUI, CompletedUI;
    engine::Ref<engine::Text> TimerLabel;
};

}  // namespace velmora::ui
