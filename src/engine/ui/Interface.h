#pragma once

// The interface's steps in each frame: fingers reach the controls, then everything finds its place and is
// drawn. The game sees the same touches, and asks here what lies under them.

#include <vector>

#include "engine/Instant.h"
#include "engine/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

class Button;
class TouchControl;

class Interface : public FrameSystem {
public:
    struct Hit {
        Object* object;
        /// The button that would answer: on the object, or around it.
        Button* button;
        int canvasOrder;  // for touches
        int depth;        // higher lies on top, on the same canvas
    };
    /// Everything at that pixel that catches touches, the topmost first.
    static std::vector<Hit> RayCast(vec2 pixel);
    static bool Covers(vec2 pixel) { return !RayCast(pixel).empty(); }

    /// Whoever opens a screen or a window tells it here. Many players tap twice: for half a second a tap at
    /// the place of the last one was meant for what was there before, not for what has opened.
    static void Opened(Object& window);
    static bool IsSecondTap(const Object& target, vec2 pixel);

    void DispatchTouches() override;
    void Layout() override;
    void Draw() override;

private:
    /// A finger from the moment it comes down until it leaves.
    struct Press {
        int64_t finger;
        vec2 start, last;
        Ref<Object> target;
        bool isSecondTap;  // not meant for its target, but it can drag
        Ref<TouchControl> dragged;
    };
    struct Newcomer {
        Ref<Object> window;
        vec2 tap;  // the one that opened it
        Instant until;
    };
    void Begin(int64_t finger, vec2 pixel);
    void Move(Press& press, vec2 pixel);
    void End(const Press& press, vec2 pixel, bool isCancelled);
    void FindCover();

    std::vector<Press> presses;
    static inline vec2 lastTap{-1};
    static inline std::vector<Newcomer> newcomers;
    size_t covered = 0;  // so many canvases lie below one that hides them
};

}  // namespace engine
