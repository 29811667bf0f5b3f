/*
 * Turns a finger's place on a line into a value, and the value into anchors of the bar and the
 * knob.
 */
#include "engine/ui/Slider.h"

#include <algorithm>

namespace engine {

REGISTER_COMPONENT(Slider);

void Slider::OnCreate() {
    TouchControl::OnCreate();
    ShowValue();
}

void Slider::SetValue(float to) {
    // NaN fails the comparison and becomes the lowest value.
    to = to > lowest ? std::min(to, highest) : lowest;
    if (to == value) return;
    value = to;
    ShowValue();
    Changed(value);
}

void Slider::ShowValue() {
    const float part = highest > lowest ? std::clamp((value - lowest) / (highest - lowest), 0.0f, 1.0f) : 0;
    if (bar) bar->SetAnchors(bar->AnchorMin(), {part, bar->AnchorMax().y});
    if (knob) knob->SetAnchors({part, knob->AnchorMin().y}, {part, knob->AnchorMax().y});
}

void Slider::OnPress(vec2 pixel) {
    if (CanUse()) OnDrag(pixel, pixel);
}

void Slider::OnDrag(vec2, vec2 to) {
    // Measures the line, not the knob, which moves with the value.
    const Rectangle* around = knob ? knob->Around() : nullptr;
    const Rectangle& line = around ? *around : Place();
    const Rect area = line.Area();
    if (area.Size().x <= 0) return;
    const float part = (line.ToLocal(to).x - area.from.x) / area.Size().x;
    // With ends 10 and 20, a finger at a quarter of the line gives 12.5.
    SetValue(lowest + std::clamp(part, 0.0f, 1.0f) * (highest - lowest));
}

}  // namespace engine
