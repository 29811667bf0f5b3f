#pragma once

// Something that answers to fingers. Its rectangle always catches touches, and covers what lies below also
// when it doesn't answer.

#include "engine/Callback.h"
#include "engine/ui/Rectangle.h"

namespace engine {

class TouchControl : public Element {
public:
    /// Switched on, and not barred by a group around it.
    virtual bool CanUse() const;

    /// A finger came down here, on the topmost thing at that place.
    virtual void OnPress(vec2 pixel) { (void)pixel; }
    /// The same finger left the screen, wherever it was, or now drags something around this control. A click
    /// ends where it began.
    virtual void OnRelease(vec2 pixel, bool isClick) { (void)pixel, (void)isClick; }

    /// A finger came down inside, perhaps on another control. True keeps it from that one.
    virtual bool OnTouchInside() { return false; }
    /// Whether a finger that went that way, in pixels, drags this.
    virtual bool CanDrag(vec2 way) const { return (void)way, false; }
    virtual void OnDrag(vec2 from, vec2 to) { (void)from, (void)to; }
    virtual void OnDragEnd() {}
    /// True when it could follow the wheel.
    virtual bool OnWheel(vec2 notches) { return (void)notches, false; }

protected:
    void OnJoin() override { Place().TouchTarget = true; }
};

}  // namespace engine
