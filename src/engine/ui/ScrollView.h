#pragma once

// Shows a part of larger content, which fingers and the mouse wheel scroll. After a quick movement it scrolls
// on for a while, and a finger can pull it a little beyond its ends. Switched off, it doesn't scroll, but
// still clips.

#include "engine/ui/TouchControl.h"

namespace engine {

class ScrollView : public TouchControl {
public:
    void Fields(FieldList& f) {
        f.Required("Content", content);
        f("Horizontal", horizontal);
        f("Vertical", vertical);
    }

    /// (0, 1) is the upper left end, (1, 0) the lower right one. Content that fits as a whole is at (0, 1).
    vec2 NormalizedPosition() const;
    void SetNormalizedPosition(vec2 to);
    float VerticalPosition() const { return NormalizedPosition().y; }
    void SetVerticalPosition(float to) { SetNormalizedPosition({NormalizedPosition().x, to}); }
    float HorizontalPosition() const { return NormalizedPosition().x; }
    void SetHorizontalPosition(float to) { SetNormalizedPosition({to, NormalizedPosition().y}); }
    Rectangle* Content() const { return content.Get(); }
    void Stop() { speed = vec2(0); }
    bool IsDragged() const { return isDragged; }

    void OnUpdate() override;
    void OnDeactivate() override;
    bool OnTouchInside() override;
    bool CanDrag(vec2 way) const override;
    void OnDrag(vec2 from, vec2 to) override;
    void OnDragEnd() override { isDragged = false, moved = vec2(0); }
    bool OnWheel(vec2 notches) override;

protected:
    void OnJoin() override;

private:
    /// How far the content extends beyond the window at the lower left and the upper right, in canvas units.
    /// A negative number is a gap.
    struct Hidden {
        vec2 lowerLeft, upperRight;
        vec2 Sum() const { return lowerLeft + upperRight; }
    };
    Hidden GetHidden() const;
    vec2 Gap() const;
    vec2 Ways() const { return {horizontal ? 1 : 0, vertical ? 1 : 0}; }
    void Move(vec2 by);

    Ref<Rectangle> content;
    bool horizontal = false, vertical = true;
    bool isDragged = false;
    vec2 speed{0};  // units a second
    vec2 moved{0};  // by the finger, in this frame
};

}  // namespace engine
