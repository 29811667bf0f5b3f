/*
 * Declares the display of a category's running research, which follows the time on each update.
 */
#pragma once

// How long a research still takes.

#include "core/TechtreeTypes.h"
#include "ui/LocalizableText.h"
#include "ui/ProgressBar.h"

namespace velmora::ui {

class TechtreeUpgradeProgressUI : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(TimerLabel, ProgressBar, InProgressUI, CompletedUI));
    }
    // Chooses what is shown; call it before relying on the display.
    void SetCategory(ResearchCategory newCategory);

    void OnUpdate() override;

private:
    // From 0 to 1, and 1 if the timer has no duration.
    float Progress() const;

    engine::Ref<LocalizableText> TimerLabel;
    engine::Ref<velmora::ProgressBar> ProgressBar;
    engine::Ref<engine::Object> InProgressUI, CompletedUI;
    ResearchCategory category{};
};

}  // namespace velmora::ui
