#pragma once

// A group places the children of its element one after the other, in their order. Hidden children take no
// room. Of a child's own "at" only the size counts. "Stretch" makes children as wide as their column or as
// high as their row; what is left over along the group goes to children with a "Weight".

#include "engine/ui/Rectangle.h"

namespace engine {

class LayoutGroup : public Element {
public:
    void Fields(FieldList& f) {
        f("Padding", padding);
        f("Horizontal", horizontal);
        f("Vertical", vertical);
    }
    void OnActivate() override { Place().InvalidateLayout(); }
    void OnDeactivate() override {
        Place().isResized = true;  // so that its children go back to their own places
        Place().InvalidateLayout();
    }
    void OnAnimated() override { Place().InvalidateLayout(); }

    /// Whether the group positions this child.
    bool Places(const Rectangle& child) const {
        return !child.OutsideGroup && child.Owner().IsActiveSelf() && !child.Owner().IsDestroyed();
    }
    virtual void Arrange() = 0;
    /// The size that the children need for a given width or height; 0 means that the side isn't given.
    virtual vec2 ContentSize(vec2 offered) const = 0;

protected:
    void OnJoin() override { Place().group = this; }
    template <class F>
    void ForEachPlaced(F&& visit) const {
        for (const auto& object : Owner().Children()) {
            Rectangle* child = Rectangle::Find(object.get());
            if (child && Places(*child)) visit(*child);
        }
    }

    Margins padding;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Top;
};

/// What rows and columns have in common.
class LineGroup : public LayoutGroup {
public:
    void Fields(FieldList& f) {
        LayoutGroup::Fields(f);
        f("Spacing", spacing);
        f("Stretch", stretch);
    }
    void Arrange() override;
    vec2 ContentSize(vec2 offered) const override;

protected:
    explicit LineGroup(int along) : along(along) {}

private:
    /// The size of a child, given the room inside the padding.
    vec2 SizeOf(const Rectangle& child, vec2 room) const;

    int along;  // 0 side by side, 1 from the top down
    float spacing = 0;
    bool stretch = false;
};

class HorizontalGroup : public LineGroup {
public:
    HorizontalGroup() : LineGroup(0) { vertical = VerticalAlign::Middle; }
};

class VerticalGroup : public LineGroup {
public:
    VerticalGroup() : LineGroup(1) {}
};

/// Equal cells, row by row from the upper left.
class GridGroup : public LayoutGroup {
public:
    void Fields(FieldList& f) {
        LayoutGroup::Fields(f);
        f("CellSize", cellSize);
        f("Spacing", spacing);
        f("Columns", columns);
    }
    void Arrange() override;
    vec2 ContentSize(vec2 offered) const override;

private:
    int ColumnsIn(float width) const;

    vec2 cellSize{100};
    vec2 spacing{0};
    int columns = 0;  // 0: as many as there is room for
};

}  // namespace engine
