#include "ui/ProgressBarWithText.h"

#include <cmath>
#include <utility>

#include "core/Phase.h"
#include "core/texts/TextTable.h"
#include "engine/Numbers.h"
#include "engine/World.h"

namespace velmora {

REGISTER_COMPONENT(ProgressBarWithText, Phase::Interface);

namespace {
float PartOf(int value, int max) { return max > 0 ? static_cast<float>(value) / static_cast<float>(max) : 0; }
}  // namespace

void ProgressBarWithText::SetValues(int current, int max) {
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
    easingEndedCallback = std::move(callback);
    easing.emplace(PartOf(current, max), PartOf(to, max), duration, util::SplineEasing::QuadOut);
    ShowNumbers(to);
}

void ProgressBarWithText::OnUpdate() {
    if (!easing) return;
    easing->Increase(engine::World::Current().FrameTime());
    const float part = easing->Current();
    ShowFill(part);
    if (!easing->EndReached()) return ShowNumbers(engine::ToInteger<int>(std::ceil(part * maxValue)));
    // Because of rounding errors, `part * maxValue` may be slightly above the target, and would be rounded
    // up.
    ShowNumbers(target);
    easing.reset();
    std::exchange(easingEndedCallback, {})();
}

void ProgressBarWithText::ShowNumbers(int current) {
    Text->SetText(std::to_string(current) + " / " + std::to_string(maxValue));
}

void ProgressBarWithText::onObjectReleased(engine::Object&) {
    easing.reset();
    maxValue = 0;
}

}  // namespace velmora
