#pragma once

// A rectangle of the interface: the place and size of one element inside the element around it. Authored
// files write it as "at". All numbers are canvas units (the screen is 1080 x 1920 of them) and count inwards
// from the side that is named:
//
//     "at": "bottom 0 40 600 140"      in the middle of the lower edge, 40 above it, 600 wide and 140 high
//     "at": "top-left 30 30 200 100"   in a corner; also "center", "left", "right", "top", "top-right", ...
//     "at": "bottom 0 40"              the same place rule, with the size that the used template has
//     "at": "size 200 100"             a size alone, for what a group places
//
//     "at": "fill"                     as large as what is around it; this is also the default
//     "at": "fill 20"                  with a margin; "fill 20 10" sideways and up; "fill 1 2 3 4" left,
//                                      bottom, right, top
//     "at": "fill-top 30 120"          over the whole width, 30 below the upper edge, 120 high;
//     "at": "fill-top 30 120 20"       with a margin at both sides. "fill-bottom", "fill-left", "fill-right"
//                                      and, through the middle, "fill-x" and "fill-y" work alike
//     "at": "part 0 0 0.5 1"           from the lower left to the upper right point, as parts of the room;
//     "at": "part 0 0 0.5 1 10"        with a margin
//
// "... pivot 0 0.5" at the end says by which of its own points it is placed, turned and scaled.
//
// The order of children is the order in which they are drawn, and in which a group places them.

#include <vector>

#include "engine/Object.h"
#include "engine/graphics/DrawList.h"

namespace engine {

class AlphaGroup;
class Canvas;
class Element;
class Graphic;
class LayoutGroup;
class SharedTextSize;

class Rectangle final : public Component, public Placement {
public:
    /// Grows, or shrinks, to what the element holds: its text, its picture or its group of children.
    bool FitWidth = false;
    bool FitHeight = false;
    /// Its share of the room that a group has left over along its direction.
    float Weight = 0;
    /// The layout group of its parent doesn't position it.
    bool OutsideGroup = false;
    /// Catches touches, also when it is invisible. Buttons and other controls always do.
    bool TouchTarget = false;
    /// Children show, and are touched, only inside it.
    bool ClipContent = false;

    void Fields(FieldList& f);
    void OnLoaded() { Join(); }
    void OnCreate() override { Join(); }
    void OnActivate() override { InvalidateLayout(); }
    void OnDeactivate() override { InvalidateLayout(); }
    void OnAnimated() override {
        isResized = true;
        InvalidateLayout();
    }
    ~Rectangle() override;

    /// The rectangle of an object. One is added where there is none, also to its parents.
    static Rectangle& Of(Object& object);
    static Rectangle* Find(const Object* object) {
        return object ? static_cast<Rectangle*>(object->GetPlacement()) : nullptr;
    }
    /// The rectangle of the parent. None for a canvas, whose room is the screen.
    Rectangle* Around() const { return canvas ? nullptr : Find(Owner().Parent()); }

    // -- where it is now --
    vec2 Size() const override;
    /// Relative to its own pivot, which is also its object's position.
    Rect Area() const;
    /// Its bounding box in pixels.
    Rect OnScreen() const { return Area().Transformed(ToScreen()); }
    bool Contains(vec2 pixel) const;
    /// From canvas units relative to its pivot to pixels, and back.
    glm::mat3x2 ToScreen() const;
    vec2 ToLocal(vec2 pixel) const;

    // -- what decides where it is --
    vec2 AnchorMin() const { return anchorMin; }
    vec2 AnchorMax() const { return anchorMax; }
    vec2 AnchoredPosition() const { return anchoredPosition; }
    /// How much larger it is than the room between its anchors.
    vec2 SizeDelta() const { return sizeDelta; }
    void SetAnchors(vec2 min, vec2 max);
    void SetPivot(vec2 to);
    void SetAnchoredPosition(vec2 to);
    void SetSizeDelta(vec2 to);
    void SetSize(vec2 size) override;
    /// Sets the distances from its anchors to its corners.
    void SetOffsets(vec2 lowerLeft, vec2 upperRight);

    /// Scales it and all it holds on the screen only: places and touches stay as they are.
    void SetDrawScale(float scale);
    float DrawScale() const { return drawScale; }

    /// Something that decides sizes or places here has changed, so the layout is out of date.
    void InvalidateLayout() const;
    /// Something here looks different, so the canvas has to rebuild its draw list.
    void Redraw() const;

    // -- for the other parts of the interface --
    void UpdateLayout() const override;
    /// The size it wants in a group that offers this much room.
    vec2 WantedSize(vec2 offered) const;
    /// The size that its content needs for a given width or height; 0 means that the side isn't given.
    vec2 ContentSize(vec2 offered) const;
    /// For the group that positions it. The corner is relative to the group's pivot.
    void PlaceByGroup(vec2 lowerLeft, vec2 newSize);
    void PlaceByCanvas(vec2 screenSize, float scale);
    const std::vector<Graphic*>& Graphics() const { return graphics; }
    /// None while it is switched off.
    const AlphaGroup* Alpha() const;
    Canvas* OwnCanvas() const { return canvas; }

private:
    friend class AlphaGroup;
    friend class Canvas;
    friend class Element;
    friend class Graphic;
    friend class LayoutGroup;
    friend class SharedTextSize;

    void Join();
    void MoveTo(const vec3& localPosition) override;
    void OnTurned() override { Redraw(); }
    void OnTreeChanged() override;
    void LayOut();
    void PlaceByAnchors();
    void Place(vec2 pivotPoint, vec2 newSize);
    vec2 Fitted(vec2 wanted) const;

    vec2 anchorMin{0}, anchorMax{1}, pivot{0.5f};
    vec2 anchoredPosition{0}, sizeDelta{0};
    vec2 size{0};
    float drawScale = 1;
    mutable bool isOld = true;  // the layout of this one, or of something below it
    bool isResized = true;      // since its children were placed

    bool isJoined = false;

    Canvas* canvas = nullptr;
    LayoutGroup* group = nullptr;
    AlphaGroup* alphaGroup = nullptr;
    SharedTextSize* sharedTextSize = nullptr;
    std::vector<Graphic*> graphics;
    std::vector<Element*> elements;
};

/// A component that needs a rectangle, such as a picture, a control or a layout group.
class Element : public Component {
public:
    using Needs = Rectangle;

    Element() = default;
    ~Element() override;
    void OnLoaded() { Join(); }
    void OnCreate() override { Join(); }
    Rectangle& Place() const { return *rectangle; }

protected:
    /// Registers itself with the rectangle, such as in its list of graphics.
    virtual void OnJoin() {}

private:
    friend class Rectangle;
    void Join();
    Rectangle* rectangle = nullptr;
};

/// Room at the four sides. Authored as one number, as [sides, up and down], or [left, bottom, right, top].
struct Margins {
    float left = 0, bottom = 0, right = 0, top = 0;
    vec2 LowerLeft() const { return {left, bottom}; }
    vec2 Sum() const { return {left + right, bottom + top}; }
};
template <>
struct FieldTraits<Margins> : PlainFieldTraits<Margins> {
    static void Read(Margins& field, const Json& json, FieldReader& reader);
    static Json Write(const Margins& field);
};

}  // namespace engine
