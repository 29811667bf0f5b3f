#pragma once

// What a research is about: its picture and name, how far it is, and what its next level brings.

#include "core/TechtreeTypes.h"
#include "engine/ui/Image.h"
#include "ui/LocalizableText.h"

namespace velmora {
class TechtreeEntryConfig;
}

namespace velmora::ui {

class TechtreeUpgradeInfoUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Image, NameLabel, LevelInfoUI, LevelLabel, CurrentVal, NextInc, DescriptionUI,
                          Description));
        f(FIELDS(Effect));
    }
    void SetConfig(const TechtreeEntryConfig& entry);
    /// "+12.3%", "-2s", "+1.5min", "+3"
    static std::string FormatValue(TechtreeValueType type, double value);

private:
    engine::Ref<engine::Image> Image;
    engine::Ref<engine::Text> NameLabel;
    engine::Ref<engine::Object> LevelInfoUI;
    engine::Ref<LocalizableText> LevelLabel, CurrentVal;
    engine::Ref<engine::Text> Effect;           // what the number counts
    engine::Ref<LocalizableText> NextInc;       // what it will be with the next level
    engine::Ref<engine::Object> DescriptionUI;  // for what has no number, such as a new ability
    engine::Ref<engine::Text> Description;
};

}  // namespace velmora::ui
