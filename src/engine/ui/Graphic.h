#pragma once

// Something that is seen on a rectangle: a picture or a text.

#include "engine/ui/Rectangle.h"

namespace engine {

class Graphic : public Element {
public:
    void Fields(FieldList& f) { f("Color", color); }
    void OnActivate() override { Place().Redraw(); }
    void OnDeactivate() override { Place().Redraw(); }
    void OnAnimated() override {
        OnColorChanged();
        ContentChanged();
    }

    const vec4& Color() const { return color; }
    void SetColor(const vec4& to) {
        if (to == color) return;
        color = to;
        OnColorChanged();
        Place().Redraw();
    }
    void SetAlpha(float alpha) { SetColor({vec3(color), alpha}); }

    /// Adds itself to the list. The area is relative to the rectangle's pivot.
    virtual void Paint(DrawList& list, const Rect& area) const = 0;
    /// The size it wants for a given width or height; 0 means that the side isn't given.
    virtual vec2 ContentSize(vec2 offered) const = 0;

protected:
    void OnJoin() override { Place().graphics.push_back(this); }
    virtual void OnColorChanged() {}
    /// The content's size may have changed, and with it the rectangle's.
    void ContentChanged() {
        if (Place().FitWidth || Place().FitHeight) Place().InvalidateLayout();
        Place().Redraw();
    }

    vec4 color{1};
};

}  // namespace engine
