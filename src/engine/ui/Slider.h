#pragma once

// A knob on a line, from the lowest value at the left to the highest at the right.

#include "engine/ui/TouchControl.h"

namespace engine {

class Slider : public TouchControl {
public:
    void Fields(FieldList& f) {
        f(FIELDS(Interactable));
        f("Value", value);
        f("Lowest", lowest);
        f("Highest", highest);
        f("Bar", bar);
        f("Knob", knob);
    }
    bool Interactable = true;
    Event<float> Changed;

    float Value() const { return value; }
    void SetValue(float to);  // kept between the two ends

    bool CanUse() const override { return Interactable && TouchControl::CanUse(); }
    void OnCreate() override;
    void OnPress(vec2 pixel) override;
    bool CanDrag(vec2) const override { return CanUse(); }
    void OnDrag(vec2 from, vec2 to) override;

private:
    void ShowValue();

    float value = 0, lowest = 0, highest = 1;
    Ref<Rectangle> bar, knob;  // both children of the line they move on
};

}  // namespace engine
