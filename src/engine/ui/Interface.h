#pragma once

// The interface's steps in each frame: fingers reach the controls, then everything finds its place and is
// drawn. The game sees the same touches, and asks here what lies under them.

#include <vector>

#include "engine/Instant.h"
#include "engine/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

class TouchControl;

class Interface : public FrameSystem {
public:
    Interface() { taps.clear(); }

    /// Everything at that pixel that catches touches, the topmost first.
    static std::vector<Object*> RayCast(vec2 pixel);
    static bool Covers(vec2 pixel) { return !RayCast(pixel).empty(); }

    /// Many players double-tap. A second tap this soon at the same place, by any finger, was meant for the
    /// control that the first one hit. If something else is there now, because a window has opened, closed or
    /// changed, the second tap is ignored.
    static constexpr double kDoubleTap = 0.35;  // seconds
    static bool IsSecondTap(vec2 pixel);

    void DispatchTouches() override;
    void Layout() override;
    void Draw() override;

private:
    /// A finger from the moment it comes down until it leaves.
    struct Press {
        int64_t finger;
        vec2 start, last;
        Liveness met;
        Ref<Object> target;   // it drags this, or a parent
        Ref<Object> pressed;  // the same, as long as it may become a click
        Ref<TouchControl> dragged;
    };
    struct Tap {
        vec2 pixel;
        Liveness met;  // none when the tap hit nothing
        Instant end;
        bool isShown = false;  // what it has changed
    };
    void Begin(int64_t finger, vec2 pixel);
    void Move(Press& press, vec2 pixel);
    void End(const Press& press, vec2 pixel, bool isCancelled);
    void FindCover();

    std::vector<Press> presses;
    static inline std::vector<Tap> taps;  // the latest ones
    bool wasDrawn = false;                // since the last touches
    size_t covered = 0;                   // number of canvases that one above them hides
};

}  // namespace engine
