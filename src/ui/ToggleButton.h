#pragma once

// Toggles as soon as a finger touches it, and raises StateChanged when the finger is lifted.

#include "engine/Object.h"
#include "engine/ui/TouchControl.h"

namespace velmora {

class ToggleButton : public engine::TouchControl {
public:
    void Fields(engine::FieldList& f) { f(FIELDS(SelectionMarker)); }

    bool State() const { return state; }
    void SetState(bool on);
    engine::Event<> StateChanged;

    void OnPress(engine::vec2 pixel) override;
    void OnRelease(engine::vec2, bool) override { StateChanged(); }

    engine::Ref<engine::Object> SelectionMarker;

private:
    bool state = false;
};

}  // namespace velmora
