#pragma once

// A component of the ship's picture that turns the camera when the player drags a finger: all the way around
// the ship, and up and down between two limits. Angles are in degrees.

#include "engine/ui/TouchControl.h"

namespace velmora::ui {

class HangarTouch : public engine::TouchControl {
public:
    void Fields(engine::FieldList& f) {
        f.Required(FIELDS(Camera3DTransform));
        f(FIELDS(MinRot, MaxRot, StartRot));
    }
    void OnStart() override;
    bool CanDrag(engine::vec2) const override { return true; }
    void OnDrag(engine::vec2 from, engine::vec2 to) override;

private:
    void Turn();

    engine::Ref<engine::Object> Camera3DTransform;  // the camera turns around this
    float MinRot = -15, MaxRot = 75;                // the limits downwards and upwards
    engine::vec2 StartRot{30, 0};                   // vertical, horizontal
    float x = 0, y = 0;                             // horizontal, vertical
};

}  // namespace velmora::ui
