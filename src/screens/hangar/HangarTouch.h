#pragma once

// Stands on the picture of a ship and turns the view of it under the player's finger: all the way around, and
// up and down between two limits. Angles are degrees.

#include "engine/ui/TouchControl.h"

namespace velmora::ui {

class HangarTouch : public engine::TouchControl {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Camera3DTransform", Camera3DTransform);
        f("MinRot", MinRot), f("MaxRot", MaxRot), f("StartRot", StartRot);
    }
    void OnStart() override;
    bool CanDrag(engine::vec2) const override { return true; }
    void OnDrag(engine::vec2 from, engine::vec2 to) override;

private:
    void Turn();

    engine::Ref<engine::Object> Camera3DTransform;  // around which the camera swings
    float MinRot = -15, MaxRot = 75;                // how far it goes down and up
    engine::vec2 StartRot{30, 0};                   // up, and around
    float x = 0, y = 0;                             // around, and up
};

}  // namespace velmora::ui
