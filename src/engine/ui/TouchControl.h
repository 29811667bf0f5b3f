#pragma once

// A control that reacts to fingers. Its rectangle always catches touches: a disabled control, too, covers
// what lies below it.

#include "engine/Callback.h"
#include "engine/ui/Rectangle.h"

namespace engine {

class TouchControl : public Element {
public:
    /// Switched on, and not disabled by an AlphaGroup around it.
    virtual bool CanUse() const;

    /// A finger came down here, on the topmost thing at that place.
    virtual void OnPress(vec2 pixel) { (void)pixel; }
    /// The same finger was lifted, wherever it was, or drags a parent of this control from now on. It is a
    /// click when the finger was lifted on this control.
    virtual void OnRelease(vec2 pixel, bool isClick) { (void)pixel, (void)isClick; }

    /// A finger came down on this control or on one inside it. True takes the finger away from the inner one.
    virtual bool OnTouchInside() { return false; }
    /// Whether a finger that has moved this far, in pixels, drags this control.
    virtual bool CanDrag(vec2 way) const { return (void)way, false; }
    virtual void OnDrag(vec2 from, vec2 to) { (void)from, (void)to; }
    virtual void OnDragEnd() {}
    /// False when it can't follow the wheel; then its parents are asked.
    virtual bool OnWheel(vec2 notches) { return (void)notches, false; }

protected:
    void OnJoin() override { Place().TouchTarget = true; }
};

}  // namespace engine
