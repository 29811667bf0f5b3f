#pragma once

// One layer of the interface over the whole screen. Its units are the same on every device: 1080 x 1920 of
// them always fit, and a screen of another shape has extra room at the sides or above. Canvases with a higher
// order lie on top. The draw list of a canvas is rebuilt only when something on it has changed.

#include <optional>
#include <vector>

#include "engine/ui/Rectangle.h"

namespace engine {

class Canvas : public Element {
public:
    static constexpr vec2 kReference{1080, 1920};

    void Fields(FieldList& f) { f("Order", order), f("TouchOrder", touchOrder); }
    void OnActivate() override;
    void OnDeactivate() override;

    int Order() const { return order; }
    void SetOrder(int to);
    /// Its order among the canvases for touches: the same as for drawing, unless authored otherwise.
    int TouchOrder() const { return touchOrder.value_or(order); }

    /// The screen in pixels; headless, the one that is simulated.
    static vec2 ScreenSize();
    /// For cameras and canvases alike.
    static void SetScreenSize(vec2 pixels);
    /// Pixels for each canvas unit.
    static float ScaleFactor();
    /// The active canvases, the lowest first.
    static const std::vector<Canvas*>& All() { return all; }

    void Redraw() { isOld = true; }
    bool NeedsRedraw() const { return isOld; }
    /// Draws into the framebuffer that is bound now.
    void Draw();
    /// Brings the draw list up to date.
    const DrawList& Prepare();

    /// For layout and drawing: while one exists, rectangles are read without checking that they are up to
    /// date.
    class LayoutScope {
    public:
        LayoutScope() : before(std::exchange(isLayingOut, true)) {}
        ~LayoutScope() { isLayingOut = before; }
        LayoutScope(const LayoutScope&) = delete;
        LayoutScope& operator=(const LayoutScope&) = delete;

    private:
        bool before;
    };
    static bool InLayoutScope() { return isLayingOut; }

protected:
    void OnJoin() override { Place().canvas = this; }

private:
    friend class Rectangle;
    void PlaceOnScreen();

    static inline std::vector<Canvas*> all;
    static inline bool isLayingOut = false;
    int order = 0;
    std::optional<int> touchOrder;
    bool isOld = true;
    DrawList list;
};

}  // namespace engine
