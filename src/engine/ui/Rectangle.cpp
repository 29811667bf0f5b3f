/*
 * Turns anchors, pivot, anchored position and size delta into an actual place and size, on demand.
 * Setters for these values mark the rectangle and those around it as out of date; the next
 * question for a size or area lets UpdateLayout climb to the root, and LayOut then works downwards
 * through what is marked or resized. Places are relative to the pivot of the rectangle around, so
 * a move leaves the children alone. Rectangles and elements point at each other, and either
 * destructor clears the other's pointers.
 */
#include "engine/ui/Rectangle.h"

#include <algorithm>

#include "engine/ui/AlphaGroup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/SharedTextSize.h"

namespace engine {

REGISTER_COMPONENT(Rectangle);

void Rectangle::Fields(FieldList& f) {
    f("AnchorMin", anchorMin);
    f("AnchorMax", anchorMax);
    f("Pivot", pivot);
    f("AnchoredPosition", anchoredPosition);
    f("SizeDelta", sizeDelta);
    f(FIELDS(FitWidth, FitHeight, Weight, OutsideGroup, TouchTarget, ClipContent));
}

Rectangle& Rectangle::Of(Object& object) {
    Rectangle* own = object.Get<Rectangle>();
    if (!own) own = &object.Add<Rectangle>();
    own->Join();
    return *own;
}

// A new rectangle starts out marked, so invalidating itself would stop at once. The parent is
// marked instead, which keeps the rule that the parents of a marked rectangle are marked, too.
void Rectangle::Join() {
    if (std::exchange(isJoined, true)) return;
    Owner().SetPlacement(this);
    // The parents get a rectangle, too, up to the canvas, but never the root of the world.
    if (!Owner().IsAtTop() && !Owner().Get<Canvas>()) Of(*Owner().Parent()).InvalidateLayout();
}

Rectangle::~Rectangle() {
    for (Element* element : elements) element->rectangle = nullptr;
    if (isJoined) Owner().SetPlacement(nullptr);
}

Element::~Element() {
    if (!rectangle) return;
    std::erase(rectangle->elements, this);
    std::erase_if(rectangle->graphics, [this](Graphic* graphic) { return graphic == this; });
    if (rectangle->group == this) rectangle->group = nullptr;
    if (rectangle->alphaGroup == this) rectangle->alphaGroup = nullptr;
    if (rectangle->sharedTextSize == this) rectangle->sharedTextSize = nullptr;
    if (rectangle->canvas == this) rectangle->canvas = nullptr;
}

void Element::Join() {
    if (rectangle) return;
    rectangle = &Rectangle::Of(Owner());
    rectangle->elements.push_back(this);
    OnJoin();
}

// ---- what changed ----

void Rectangle::InvalidateLayout() const {
    // If a rectangle is marked already, so are all its parents.
    for (const Rectangle* at = this; at && !at->isOld; at = at->Around()) at->isOld = true;
}

void Rectangle::Redraw() const {
    const Rectangle* at = this;
    while (at && !at->canvas) at = at->Around();
    if (at) at->canvas->Redraw();
}

// If it was marked already under a former parent, the first call stops at once, so the present
// parent has to be marked separately.
void Rectangle::OnTreeChanged() {
    InvalidateLayout();
    if (const Rectangle* around = Around()) around->InvalidateLayout();
}

void Rectangle::SetAnchors(vec2 min, vec2 max) {
    if (min == anchorMin && max == anchorMax) return;
    anchorMin = min;
    anchorMax = max;
    InvalidateLayout();
}

void Rectangle::SetPivot(vec2 to) {
    if (to == pivot) return;
    pivot = to;
    // Children are placed relative to the pivot, so they have to be placed again although the size
    // stays the same.
    isResized = true;
    InvalidateLayout();
}

void Rectangle::SetAnchoredPosition(vec2 to) {
    if (to == anchoredPosition) return;
    anchoredPosition = to;
    InvalidateLayout();
}

void Rectangle::SetSizeDelta(vec2 to) {
    if (to == sizeDelta) return;
    sizeDelta = to;
    InvalidateLayout();
}

void Rectangle::SetSize(vec2 wanted) {
    const Rectangle* around = Around();
    // With anchors at 0 and 1 in a room 1000 wide, a width of 600 needs a size delta of -400.
    SetSizeDelta(wanted - (around ? (anchorMax - anchorMin) * around->Size() : vec2(0)));
}

void Rectangle::SetOffsets(vec2 lowerLeft, vec2 upperRight) {
    SetSizeDelta(upperRight - lowerLeft);
    SetAnchoredPosition(lowerLeft + pivot * sizeDelta);
}

void Rectangle::SetDrawScale(float scale) {
    if (scale == drawScale) return;
    drawScale = scale;
    Redraw();
}

void Rectangle::MoveTo(const vec3& localPosition) {
    UpdateLayout();
    const vec3 now = Owner().LocalPosition();
    if (localPosition == now) return;
    // The anchored position shifts by the same distance, so a later layout by anchors comes to the
    // same place and nothing has to be marked.
    anchoredPosition += vec2(localPosition) - vec2(now);
    Owner().Put(localPosition);
    Redraw();
}

// ---- where it is ----

void Rectangle::UpdateLayout() const {
    // Size() and Area() also come here while a layout runs; they then get the values reached so
    // far instead of starting another one.
    if (Canvas::InLayoutScope()) return;
    const Rectangle* root = this;
    while (const Rectangle* around = root->Around()) root = around;
    if (!root->isOld) return;
    const Canvas::LayoutScope scope;
    auto& changing = const_cast<Rectangle&>(*root);
    if (root->canvas)
        root->canvas->PlaceOnScreen();
    else
        changing.PlaceByAnchors();
    changing.LayOut();
    root->Redraw();
}

void Rectangle::LayOut() {
    // After a new size or pivot, the children that follow their anchors are placed again even if
    // they aren't marked.
    const bool isMoved = std::exchange(isResized, false);
    const bool isGrouped = group && group->IsEnabled();
    if (isGrouped) group->Arrange();
    for (const auto& child : Owner().Children()) {
        Rectangle* inner = Find(child.get());
        if (!inner || inner->canvas) continue;
        const bool isPlaced = isGrouped && group->Places(*inner);
        if (!isPlaced && (isMoved || inner->isOld)) inner->PlaceByAnchors();
        // Tested after the child is placed, since that may have resized it.
        if (inner->isOld || inner->isResized) inner->LayOut();
    }
    isOld = false;
}

// In a room of 1000 x 800 with its pivot in the middle, "top-left 30 30 200 100" gets its pivot,
// the upper left corner, to (-500 + 30, 400 - 30) = (-470, 370). The parent's size is read
// directly, as LayOut works from the top down.
void Rectangle::PlaceByAnchors() {
    const Rectangle* around = Around();
    const Rect room =
        around ? Rect{-around->pivot * around->size, (vec2(1) - around->pivot) * around->size} : Rect{};
    const vec2 from = room.from + anchorMin * room.Size();
    const vec2 between = (anchorMax - anchorMin) * room.Size();
    Place(from + between * pivot + anchoredPosition, Fitted(between + sizeDelta));
}

void Rectangle::PlaceByGroup(vec2 lowerLeft, vec2 newSize) { Place(lowerLeft + pivot * newSize, newSize); }

// The position is in pixels but the size in canvas units: 1620 pixels at a scale of 1.5 give a
// width of 1080 and, with the pivot in the middle, a position of 810.
void Rectangle::PlaceByCanvas(vec2 screenSize, float scale) {
    if (Owner().LocalScale().x != scale) Owner().SetLocalScale(vec3(scale));
    Place(screenSize * pivot, screenSize / scale);
}

void Rectangle::Place(vec2 pivotPoint, vec2 newSize) {
    // Margins that are wider than the room would otherwise give a negative size.
    newSize = glm::max(newSize, vec2(0));
    const vec3& position = Owner().LocalPosition();
    if (vec2(position) != pivotPoint) Owner().Put({pivotPoint, position.z});
    if (newSize == size) return;
    size = newSize;
    isResized = true;
}

vec2 Rectangle::WantedSize(vec2 offered) const {
    const vec2 stretch = anchorMax - anchorMin;
    return Fitted(stretch * offered + sizeDelta);
}

vec2 Rectangle::Fitted(vec2 wanted) const {
    // The width first: a text that wraps is as high as its width makes it.
    if (FitWidth) wanted.x = ContentSize({0, wanted.y}).x;
    if (FitHeight) wanted.y = ContentSize({wanted.x, 0}).y;
    return wanted;
}

// An enabled group outweighs the graphics. With neither, the result is 0, and a fitted side
// shrinks to nothing.
vec2 Rectangle::ContentSize(vec2 offered) const {
    if (group && group->IsEnabled()) return group->ContentSize(offered);
    vec2 largest(0);
    for (const Graphic* graphic : graphics) largest = glm::max(largest, graphic->ContentSize(offered));
    return largest;
}

vec2 Rectangle::Size() const {
    UpdateLayout();
    return size;
}

const AlphaGroup* Rectangle::Alpha() const {
    return alphaGroup && alphaGroup->IsEnabled() ? alphaGroup : nullptr;
}

Rect Rectangle::Area() const {
    UpdateLayout();
    return {-pivot * size, (vec2(1) - pivot) * size};
}

glm::mat3x2 Rectangle::ToScreen() const {
    const mat4& matrix = Owner().Matrix();
    return {vec2(matrix[0]), vec2(matrix[1]), vec2(matrix[3])};
}

vec2 Rectangle::ToLocal(vec2 pixel) const {
    const glm::mat3x2 toScreen = ToScreen();
    const vec2 x = toScreen[0], y = toScreen[1], from = pixel - toScreen[2];
    // The determinant of the two axes. With x = (2, 0), y = (0, 2) and from = (10, 6) it is 4, and
    // the result is (20, 12) / 4 = (5, 3).
    const float area = x.x * y.y - x.y * y.x;
    if (area == 0) return vec2(INFINITY);  // scaled to nothing
    return vec2(from.x * y.y - from.y * y.x, from.y * x.x - from.x * x.y) / area;
}

// Compared in its own units, so a turned rectangle is hit by its true shape and not by its
// bounding box.
bool Rectangle::Contains(vec2 pixel) const { return Area().Contains(ToLocal(pixel)); }

}  // namespace engine
