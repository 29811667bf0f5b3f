#pragma once

// One layer of the interface over the whole screen. Its units are the same on every device: 1080 x 1920 of
// them always fit, and what the screen has more is room at the sides or above. Canvases with a higher order
// lie on top. What a canvas shows is put together only when something on it changed.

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
    /// Where fingers find it among the others: where it is seen, unless it says otherwise.
    int TouchOrder() const { return touchOrder.value_or(order); }

    /// The screen in pixels; headless, the one that is simulated.
    static vec2 ScreenSize();
    /// For cameras and canvases alike.
    static void SetScreenSize(vec2 pixels);
    /// Pixels for each canvas unit.
    static float ScaleFactor();
    /// Those that are switched on, the lowest first.
    static const std::vector<Canvas*>& All();

    void Redraw() { isOld = true; }
    /// Whether it has to be put together before it is drawn.
    bool IsOld() const { return isOld; }
    /// Draws into what is bound now.
    void Draw();
    /// What it takes to draw it, for measurements.
    const DrawList& Prepare();

    /// While rectangles are laid out or drawn, reading one doesn't ask whether it is up to date.
    class LayoutScope {
    public:
        LayoutScope() : before(std::exchange(isLayingOut, true)) {}
        ~LayoutScope() { isLayingOut = before; }
        LayoutScope(const LayoutScope&) = delete;
        LayoutScope& operator=(const LayoutScope&) = delete;

    private:
        bool before;
    };
    static bool AllAreLaidOut() { return isLayingOut; }

protected:
    void OnJoin() override { Place().canvas = this; }

private:
    friend class Rectangle;
    void PlaceOnScreen();

    static inline bool isLayingOut = false;
    int order = 0;
    std::optional<int> touchOrder;
    bool isOld = true;
    DrawList list;
};

}  // namespace engine
