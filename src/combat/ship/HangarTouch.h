#pragma once

// Turns the view of the ship in the hangar under the player's finger: all the way around it, and up and down
// between two limits. Angles are degrees.

#include <optional>

#include "engine/ui/Rectangle.h"

namespace velmora {

class HangarTouch : public engine::Component {
public:
    void Fields(engine::FieldList& f) {
        f.Required("Camera3DTransform", Camera3DTransform), f.Required("touchArea", touchArea);
        f("MinRot", MinRot), f("MaxRot", MaxRot), f("StartRot", StartRot);
    }
    void OnStart() override;
    void OnUpdate() override;

private:
    void Follow();

    engine::Ref<engine::Object> Camera3DTransform;  // around which the camera swings
    engine::Ref<engine::Rectangle> touchArea;       // where a drag must begin
    float MinRot = 0, MaxRot = 60;                  // how far the view goes down and up
    engine::vec2 StartRot{30, 0};                   // up, and around

    float x = 0, y = 0;                             // around, and up
    std::optional<engine::vec2> lastTouchPosition;  // of a finger that turns the view
};

}  // namespace velmora
