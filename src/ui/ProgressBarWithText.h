#pragma once

// A bar with numbers: 3 / 10.

#include "core/easing/Glide.h"
#include "engine/ui/Text.h"
#include "ui/TutorialAwareUI.h"

namespace velmora {

class ProgressBarWithText : public engine::Component, public IPoolingAware {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Fill, Size, Text));
        f(FIELDS(TutorialUI));
    }

    void SetValues(int current, int max);
    void SetMaxed();
    /// Counts up while the bar grows.
    void TweenValues(int current, int to, int max, float duration, engine::Callback<> callback);
    void SetTutorialId(const std::string& id) {
        if (TutorialUI) TutorialUI->SetTutorialId(id);
    }

    void Reset() override { shown.Set(0); }
    void onObjectReleased(engine::Object&) override { shown.Set(0); }
    void OnUpdate() override;

    engine::Ref<engine::Rectangle> Fill;
    engine::vec2 Size{0};  // of the full bar
    engine::Ref<engine::Text> Text;
    engine::Ref<TutorialAwareUI> TutorialUI;

private:
    void ShowNumbers(int current);
    void ShowFill(float part) { Fill->SetSize({Size.x * part, Size.y}); }

    util::Glide shown;  // the part of the bar that is filled
    int target = 0;
    int maxValue = 0;
};

}  // namespace velmora
