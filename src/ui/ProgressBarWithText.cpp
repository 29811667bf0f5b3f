/*
 * Shows a value both as a fill and as a "current / max" label. SetValues and SetMaxed write both
 * directly, while TweenValues starts a glide that OnUpdate turns into fill and numbers each frame.
 */
#include "ui/ProgressBarWithText.h"

#include <cmath>

#include "core/Phase.h"
#include "core/texts/TextTable.h"
#include "engine/Numbers.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(ProgressBarWithText, Phase::Interface);

namespace {
// A maximum of 0 gives an empty bar instead of a division by zero; 3 of 10 gives 0.3.
float PartOf(int value, int max) { return max > 0 ? static_cast<float>(value) / static_cast<float>(max) : 0; }
}  // namespace

void ProgressBarWithText::SetValues(int current, int max) {
    // Must come first, because ShowNumbers reads it.
    maxValue = max;
    ShowNumbers(current);
    ShowFill(PartOf(current, max));
}

void ProgressBarWithText::SetMaxed() {
    Text->SetText(TextOf("common.max"));
    ShowFill(1);
}

void ProgressBarWithText::TweenValues(int current, int to, int max, float duration,
                                      engine::Callback<> callback) {
    maxValue = max;
    target = to;
    shown.Set(PartOf(current, max));
    shown.To(PartOf(to, max), duration, util::SplineEasing::QuadOut, std::move(callback));
    ShowNumbers(to);
}

void ProgressBarWithText::OnUpdate() {
    // With a maximum of 10, a part of 0.34 shows 4, since 3.4 is rounded up.
    shown.Move(engine::World::Current().FrameTime(), [this](float part) {
        ShowFill(part);
        // In the end, because of rounding errors, `part * maxValue` may be slightly above the target.
        ShowNumbers(shown.IsMoving() ? engine::ToInteger<int>(std::ceil(part * maxValue)) : target);
    });
}

void ProgressBarWithText::ShowNumbers(int current) {
    Text->SetText(std::to_string(current) + " / " + std::to_string(maxValue));
}

}  // namespace velmora
