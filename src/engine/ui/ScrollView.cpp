#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/World.h"

namespace engine {

REGISTER_COMPONENT(ScrollView);

namespace {

constexpr float kSlowDown = 0.12f;    // part of the speed that is left after one second
constexpr float kReturn = 14;         // how fast a gap at the end closes
constexpr float kStillMoving = 250;   // units a second: above this, a touch only stops it
constexpr float kWheelStep = 160;     // units for each notch
constexpr float kResistance = 0.35f;  // part of the finger's way that it follows beyond its ends

}  // namespace

void ScrollView::OnJoin() {
    TouchControl::OnJoin();
    Place().ClipContent = true;
}

ScrollView::Hidden ScrollView::GetHidden() const {
    const Rect window = Place().Area();
    const Rect inside = content->Area();
    const vec2 at(content->Owner().LocalPosition());
    return {window.from - (at + inside.from), at + inside.to - window.to};
}

/// How far the content has to move to close the gaps at its ends. Smaller content belongs to the upper left.
vec2 ScrollView::Gap() const {
    const Hidden hidden = GetHidden();
    vec2 gap(0);
    if (hidden.Sum().x <= 0 || hidden.lowerLeft.x < 0)
        gap.x = hidden.lowerLeft.x;
    else if (hidden.upperRight.x < 0)
        gap.x = -hidden.upperRight.x;
    if (hidden.Sum().y <= 0 || hidden.upperRight.y < 0)
        gap.y = -hidden.upperRight.y;
    else if (hidden.lowerLeft.y < 0)
        gap.y = hidden.lowerLeft.y;
    return gap * Ways();
}

vec2 ScrollView::NormalizedPosition() const {
    if (!content) return {0, 1};
    const Hidden hidden = GetHidden();
    const vec2 sum = hidden.Sum();
    return {sum.x > 0 ? std::clamp(hidden.lowerLeft.x / sum.x, 0.0f, 1.0f) : 0,
            sum.y > 0 ? std::clamp(hidden.lowerLeft.y / sum.y, 0.0f, 1.0f) : 1};
}

void ScrollView::SetNormalizedPosition(vec2 to) {
    if (!content) return;
    Stop();
    const Hidden hidden = GetHidden();
    const vec2 sum = glm::max(hidden.Sum(), vec2(0));
    Move((hidden.lowerLeft - glm::clamp(to, vec2(0), vec2(1)) * sum) * Ways());
    Move(Gap());
}

void ScrollView::Move(vec2 by) {
    if (by != vec2(0)) content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

bool ScrollView::OnTouchInside() {
    if (!IsActive()) return false;
    const bool wasMoving = glm::length(speed) > kStillMoving;
    Stop();
    return wasMoving;
}

bool ScrollView::CanDrag(vec2 way) const {
    if (!CanUse() || !content) return false;
    return std::abs(way.y) >= std::abs(way.x) ? vertical : horizontal;
}

void ScrollView::OnDrag(vec2 from, vec2 to) {
    if (!content || !IsActive()) return;
    vec2 by = (Place().ToLocal(to) - Place().ToLocal(from)) * Ways();
    if (!std::isfinite(by.x + by.y)) return;  // scaled to nothing
    isDragged = true;
    moved += by;
    const vec2 gap = Gap();
    for (int i = 0; i < 2; ++i)
        if (gap[i] * by[i] < 0) by[i] *= kResistance;
    Move(by);
}

bool ScrollView::OnWheel(vec2 notches) {
    if (!CanUse() || !content) return false;
    // A wheel turned away from the hand scrolls up. It also moves a row, since most mice have no other wheel.
    const vec2 by = vertical ? vec2(notches.x, -notches.y) : vec2(notches.x + notches.y, 0);
    Stop();
    Move(by * kWheelStep * Ways());
    Move(Gap());
    return true;
}

void ScrollView::OnDeactivate() {
    Stop();
    isDragged = false;
}

void ScrollView::OnUpdate() {
    const float time = World::Current().FrameTime();
    if (!content || time <= 0) return;
    if (isDragged) {
        // The finger's speed, a little smoothed: its last movement before it leaves is often a short one.
        speed = glm::mix(speed, moved / time, std::min(time * 20, 0.5f));
        moved = vec2(0);
        return;
    }
    const vec2 gap = Gap();
    if (speed == vec2(0) && gap == vec2(0)) return;
    for (int i = 0; i < 2; ++i)
        if (gap[i] != 0) speed[i] *= std::exp(-time * kReturn);
    const vec2 back = glm::length(gap) < 0.5f ? gap : gap * (1 - std::exp(-time * kReturn));
    Move(speed * time + back);
    speed *= std::pow(kSlowDown, time);
    if (glm::length(speed) < 15) Stop();
}

}  // namespace engine
