#pragma once

// How much energy the player has for event fights, and how long the next unit takes.

#include "core/ItemTypes.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

class EnergyUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(EnergyCount, EnergyProgress));
        f(FIELDS(EnergyType, Timer));
    }
    void OnUpdate() override;

private:
    EnergyTypes EnergyType = EnergyTypes::EventEnergy;
    engine::Ref<LocalizableText> EnergyCount;  // "3 / 5"
    engine::Ref<ProgressBar> EnergyProgress;
    engine::Ref<engine::Text> Timer;

    int shownCount = -1, shownMaximum = -1;
};

}  // namespace velmora::ui
