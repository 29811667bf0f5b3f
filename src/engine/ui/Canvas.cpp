/*
 * Keeps the active canvases sorted by order and repaints a canvas into its draw list when it is
 * marked as old. Prepare brings the layout up to date, then Painter walks the tree from the back
 * to the front. Alpha goes down the tree as an argument; the scale and the clip window are
 * members, which each level restores when it is done.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Graphic.h"

namespace engine {

REGISTER_COMPONENT(Canvas);

namespace {

using Flat = glm::mat3x2;

// Applies inner first, then outer. The first two columns are directions and only turn; the third
// is an offset, so it is also moved.
Flat Multiply(const Flat& outer, const Flat& inner) {
    const auto turn = [&](vec2 v) { return outer[0] * v.x + outer[1] * v.y; };
    return {turn(inner[0]), turn(inner[1]), turn(inner[2]) + outer[2]};
}

/// Adds a tree of elements to a draw list, from the back to the front.
class Painter {
public:
    explicit Painter(DrawList& list) : list(list) {}

    void Paint(const Rectangle& element, float alpha) {
        const Object& object = element.Owner();
        if (!object.IsActive() || object.IsDestroyed()) return;
        // Nested groups multiply: 0.5 inside 0.5 gives 0.25.
        if (const AlphaGroup* group = element.Alpha()) alpha *= group->Alpha();
        if (alpha <= 0) return;

        const Flat scaledBefore = scaled;
        if (element.DrawScale() != 1) ScaleAround(element);
        if (!element.Graphics().empty()) PaintGraphics(element, alpha);
        if (!object.Children().empty()) PaintChildren(element, alpha);
        scaled = scaledBefore;
    }

private:
    Flat ToScreen(const Rectangle& element) const { return Multiply(scaled, element.ToScreen()); }

    void PaintGraphics(const Rectangle& element, float alpha) {
        list.SetTransform(ToScreen(element));
        list.SetTint({1, 1, 1, alpha});
        const Rect area = element.Area();
        for (const Graphic* graphic : element.Graphics())
            if (graphic->IsActive()) graphic->Paint(list, area);
    }

    void PaintChildren(const Rectangle& element, float alpha) {
        const Rect visibleBefore = visible;
        if (element.ClipContent) {
            list.SetTransform(ToScreen(element));
            list.PushClip(element.Area());
            // Nested windows keep only their overlap.
            const Rect window = element.OnScreen();
            visible = {glm::max(visible.from, window.from), glm::min(visible.to, window.to)};
        }
        for (const auto& child : element.Owner().Children()) {
            const Rectangle* inner = Rectangle::Find(child.get());
            // A child with a canvas of its own is left out, since that canvas has its own draw
            // list.
            if (inner && !inner->OwnCanvas() && !IsScrolledAway(*inner)) Paint(*inner, alpha);
        }
        if (element.ClipContent) list.PopClip();
        visible = visibleBefore;
    }

    /// In a long list most entries are outside the window and needn't be drawn. An entry's children may hang
    /// over its edges by half its size.
    bool IsScrolledAway(const Rectangle& element) const {
        if (visible.from.x == -INFINITY) return false;  // nothing clips it
        const Rect covered = element.OnScreen();
        const vec2 overhang = covered.Size() * 0.5f;
        // An entry from 0 to 100 has an overhang of 50, so it is skipped only once the window
        // begins beyond 150.
        return covered.to.x + overhang.x < visible.from.x || covered.from.x - overhang.x > visible.to.x ||
               covered.to.y + overhang.y < visible.from.y || covered.from.y - overhang.y > visible.to.y;
    }

    void ScaleAround(const Rectangle& element) {
        const float scale = element.DrawScale();
        const vec2 center = element.OnScreen().Center();
        // The offset keeps the centre where it is: at scale 0.5 a centre at 100 goes to 50 + 50.
        // The scales of the parents apply after this one.
        scaled = Multiply(scaled, {vec2(scale, 0), vec2(0, scale), center * (1 - scale)});
    }

    DrawList& list;
    Flat scaled{1, 0, 0, 1, 0, 0};
    Rect visible{vec2(-INFINITY), vec2(INFINITY)};
};

}  // namespace

vec2 Canvas::ScreenSize() { return Screen::Size(); }

void Canvas::SetScreenSize(vec2 pixels) {
    if (pixels == ScreenSize()) return;
    Screen::SetSize(pixels);
    for (const Canvas* canvas : all) canvas->Place().InvalidateLayout();
}

float Canvas::ScaleFactor() {
    // The smaller ratio lets the whole reference fit: 1440 x 2400 pixels give 1.33 and 1.25, so
    // 1.25.
    const vec2 parts = ScreenSize() / kReference;
    return std::min(parts.x, parts.y);
}

void Canvas::OnActivate() {
    // Goes behind its equals in the list, so among canvases of the same order the one activated
    // last lies on top.
    all.insert(std::ranges::upper_bound(all, order, {}, &Canvas::order), this);
    Place().InvalidateLayout();
}

void Canvas::OnDeactivate() { std::erase(all, this); }

void Canvas::SetOrder(int to) {
    if (to == order) return;
    order = to;
    if (!IsActive()) return;
    // Erasing goes by address, so it works although the order has already changed; OnActivate then
    // inserts at the new place. An inactive canvas isn't in the list and needs neither.
    OnDeactivate();
    OnActivate();
}

void Canvas::PlaceOnScreen() { Place().PlaceByCanvas(ScreenSize(), ScaleFactor()); }

const DrawList& Canvas::Prepare() {
    // Must come before the scope below, in which rectangles are read without a check.
    Place().UpdateLayout();
    // The mark is cleared before painting, so a Redraw during it still counts for the next time.
    if (!std::exchange(isOld, false)) return list;
    const LayoutScope scope;
    list.Clear();
    Painter(list).Paint(Place(), 1);
    return list;
}

void Canvas::Draw() {
    Prepare();
    list.Draw(Screen::Size().x, Screen::Size().y);
}

}  // namespace engine
