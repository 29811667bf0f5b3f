#include "engine/ui/Interface.h"

#include <algorithm>

#include "engine/graphics/Gpu.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/Input.h"
#include "engine/ui/AlphaGroup.h"
#include "engine/ui/TouchControl.h"

namespace engine {

namespace {

constexpr float kDragStart = 24;   // canvas units that a finger may move before it drags
constexpr float kSamePlace = 150;  // the most canvas units between the taps of a double tap
constexpr double kDrumming = 0.5;  // seconds; kDoubleTap for a tap that hit nothing, as in a fight

void CollectHits(const Rectangle& element, vec2 pixel, std::vector<Object*>& hits) {
    Object& object = element.Owner();
    if (!object.IsActive() || object.IsDestroyed()) return;
    if (const AlphaGroup* group = element.Alpha(); group && !group->BlocksTouches) return;
    const bool isInside = (element.TouchTarget || element.ClipContent) && element.Contains(pixel);
    if (element.TouchTarget && isInside) hits.push_back(&object);
    if (element.ClipContent && !isInside) return;
    for (const auto& child : object.Children()) {
        const Rectangle* inner = Rectangle::Find(child.get());
        if (inner && !inner->OwnCanvas()) CollectHits(*inner, pixel, hits);
    }
}

/// What a finger meets at that pixel: a control, or something that only covers what lies below.
Object* MetAt(vec2 pixel) {
    const auto hits = Interface::RayCast(pixel);
    if (hits.empty()) return nullptr;
    const TouchControl* control = hits.front()->GetInParents<TouchControl>();
    return control ? &control->Owner() : hits.front();
}

/// Tells whether the object is still there, and hasn't been switched off since.
Liveness PresenceOf(const Object* met) { return met ? Rectangle::Find(met)->Presence() : Liveness(); }

template <class F>
void ForControlsOf(const Ref<Object>& object, F&& visit) {
    if (!object) return;
    std::vector<Ref<TouchControl>> controls;  // a copy, since a control may destroy the others
    for (const auto& component : object->Components())
        if (auto* control = dynamic_cast<TouchControl*>(component.get())) controls.emplace_back(control);
    for (const auto& control : controls)
        if (control) visit(*control);
}

template <class F>
TouchControl* FindAround(Object* object, F&& suits) {
    for (; object; object = object->Parent())
        for (const auto& component : object->Components())
            if (auto* control = dynamic_cast<TouchControl*>(component.get()); control && suits(*control))
                return control;
    return nullptr;
}

}  // namespace

std::vector<Object*> Interface::RayCast(vec2 pixel) {
    std::vector<Canvas*> canvases = Canvas::All();
    std::ranges::stable_sort(canvases, {}, &Canvas::TouchOrder);
    std::vector<Object*> hits;
    for (const Canvas* canvas : canvases) CollectHits(canvas->Place(), pixel, hits);
    std::ranges::reverse(hits);
    return hits;
}

bool Interface::IsSecondTap(vec2 pixel) {
    std::erase_if(taps, [](const Tap& tap) {
        return tap.end.Elapsed().Seconds() >= (tap.met == Liveness() ? kDrumming : kDoubleTap);
    });
    return std::ranges::any_of(taps, [pixel](const Tap& tap) {
        return glm::distance(pixel, tap.pixel) <= kSamePlace * Canvas::ScaleFactor() &&
               tap.met != PresenceOf(MetAt(tap.pixel));
    });
}

void Interface::DispatchTouches() {
    // What a tap has changed may have taken long to load and to draw. So the time for a double tap begins
    // only when the player can see it.
    if (std::exchange(wasDrawn, false))
        for (Tap& tap : taps)
            if (!std::exchange(tap.isShown, true)) tap.end = Instant::Now();
    const Input& input = Input::Current();
    for (const Touch& touch : std::vector<Touch>(input.Touches())) {
        if (touch.phase == Touch::Phase::Began) {
            Begin(touch.finger, touch.position);
            continue;
        }
        const auto press = std::find_if(presses.begin(), presses.end(),
                                        [&](const Press& other) { return other.finger == touch.finger; });
        if (press == presses.end()) continue;
        Move(*press, touch.position);
        if (!touch.IsOver()) continue;
        const Press ended = *press;
        presses.erase(press);
        End(ended, touch.position, touch.phase == Touch::Phase::Cancelled);
    }
    if (input.Wheel() != vec2(0)) {
        const auto hits = RayCast(input.MousePosition());
        const auto turn = [&](TouchControl& control) { return control.OnWheel(input.Wheel()); };
        if (!hits.empty() && FindAround(hits.front(), turn)) taps.clear();  // as after a drag
    }
}

void Interface::Begin(int64_t finger, vec2 pixel) {
    Object* met = MetAt(pixel);
    const Liveness presence = PresenceOf(met);
    if (TouchControl* taker = FindAround(met, [](TouchControl& control) { return control.OnTouchInside(); }))
        met = &taker->Owner();
    const Ref<Object> pressed = IsSecondTap(pixel) ? nullptr : met;
    presses.push_back({finger, pixel, pixel, presence, met, pressed, nullptr});
    ForControlsOf(pressed, [&](TouchControl& control) { control.OnPress(pixel); });
}

void Interface::Move(Press& press, vec2 pixel) {
    if (pixel == press.last) return;
    const vec2 way = pixel - press.start;
    if (!press.dragged && press.target && glm::length(way) > kDragStart * Canvas::ScaleFactor()) {
        press.dragged =
            FindAround(press.target.Get(), [&](const TouchControl& control) { return control.CanDrag(way); });
        if (press.dragged && press.pressed != &press.dragged->Owner())
            ForControlsOf(std::exchange(press.pressed, nullptr),
                          [&](TouchControl& control) { control.OnRelease(pixel, false); });
    }
    const vec2 from = std::exchange(press.last, pixel);
    if (press.dragged) press.dragged->OnDrag(from, pixel);
}

void Interface::End(const Press& press, vec2 pixel, bool isCancelled) {
    const bool isClick = !isCancelled && !press.dragged && press.pressed == MetAt(pixel);
    ForControlsOf(press.pressed, [&](TouchControl& control) { control.OnRelease(pixel, isClick); });
    if (press.dragged) {
        press.dragged->OnDragEnd();
        taps.clear();  // the player himself has moved what lay there
        return;
    }
    taps.push_back({press.start, press.met, Instant::Now()});
}

void Interface::Layout() {
    for (const Canvas* canvas : Canvas::All()) canvas->Place().UpdateLayout();
    if (GpuContext::IsThere()) FindCover();
}

/// Finds the topmost canvas that hides the whole screen: nothing below it has to be drawn.
void Interface::FindCover() {
    const std::vector<Canvas*>& all = Canvas::All();
    const auto cover = std::find_if(all.rbegin(), all.rend(),
                                    [](Canvas* canvas) { return canvas->Prepare().CoversScreen(); });
    Graphics::isWindowCovered = cover != all.rend();
    covered = Graphics::isWindowCovered ? size_t(all.rend() - cover) - 1 : 0;
}

void Interface::Draw() {
    wasDrawn = true;
    if (!GpuContext::IsThere()) return;  // without a window, loading textures would waste time
    for (size_t i = covered; i < Canvas::All().size(); ++i) Canvas::All()[i]->Draw();
}

}  // namespace engine
