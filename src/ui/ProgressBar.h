#pragma once

// A bar that glides to each new value.

#include "core/easing/Glide.h"
#include "engine/ui/Rectangle.h"

namespace velmora {

class ProgressBar : public engine::Component {
public:
    void Fields(engine::FieldList& f) { f.Required(FIELDS(FillSize, Fill)); }

    /// Moves the bar from its current value to `progress` (0 to 1). With a duration of 0 it jumps there.
    void SetProgress(float progress, float duration = 0.2f,
                     util::SplineEasing curve = util::SplineEasing::Linear, engine::Callback<> reached = {});
    void Reset(float progress);

    void OnUpdate() override;

    engine::vec2 FillSize{0};  // of the full bar
    engine::Ref<engine::Rectangle> Fill;

private:
    void Show(float progress) { Fill->SetSize({FillSize.x * progress, FillSize.y}); }

    util::Glide shown;
};

}  // namespace velmora
